import { onPhone } from './onPhone';

/** Opens each address, and waits until its page stands. */
export function visit(addresses: readonly string[]) {
  const on = onPhone();

  test.each(addresses)('%s', (address) => on.phone.open(address));
}
