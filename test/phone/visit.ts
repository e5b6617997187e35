import { onPhone } from './onPhone';

export function visit(addresses: readonly string[]) {
  const on = onPhone();

  test.each(addresses)('%s', (address) => on.phone.open(address));
}
