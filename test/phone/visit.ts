import { onPhone } from './onPhone';

/** One test for each address: opens it and waits until its page is there. */
export function visit(addresses: readonly string[]) {
  const on = onPhone();

  test.each(addresses)('%s', (address) => on.phone.open(address));
}
