export const openedAddresses: string[] = [];

export async function openAddress(address: string): Promise<void> {
  openedAddresses.push(address);
}
