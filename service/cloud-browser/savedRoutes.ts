import { randomUUID } from 'node:crypto';
import { Hono } from 'hono';
import { signedIn } from '../account/signedIn';
import { type ApiContext, type ApiEnv, isRecord, readBody, refuse, textOf } from '../core/http';
import type { Service } from '../core/service';
import { faultsIn } from './cardChecks';
import type { SavedBank, SavedCard } from './savedState';

/** Few, so that the limit is easily reached. */
const MOST = 2;

const BRANDS: Readonly<Record<string, string>> = { '3': 'Amex', '4': 'Visa', '5': 'Mastercard' };
const lastFour = (number: string) => number.replace(/\W/g, '').slice(-4);

export function savedRoutes({ state: { saved } }: Service) {
  const routes = new Hono<ApiEnv>();
  const own = <One extends { accountId: string }>(c: ApiContext, all: readonly One[]) => {
    const { id } = signedIn(c);
    return all.filter(({ accountId }) => accountId === id);
  };
  const shown = <One extends { accountId: string }>(c: ApiContext, all: readonly One[]) =>
    own(c, all).map(({ accountId: _, ...one }) => one);
  const autofill = (c: ApiContext) => ({
    enabled: true,
    cards: shown(c, saved.cards),
    banks: shown(c, saved.banks),
    contact: shown(c, saved.contacts),
    max: MOST,
  });

  routes.get('/browser/logins', (c) => c.json({ enabled: true, items: shown(c, saved.logins) }));

  routes.put('/browser/logins/:id', async (c) => {
    const login =
      own(c, saved.logins).find(({ id }) => id === c.req.param('id')) ?? refuse(404, 'Login not found');
    const { username } = await readBody(c);
    if (typeof username === 'string') login.username = username;
    return c.json({ success: true });
  });

  routes.delete('/browser/logins/:id', (c) => {
    const { id: accountId } = signedIn(c);
    saved.logins = saved.logins.filter(
      (login) => login.id !== c.req.param('id') || login.accountId !== accountId,
    );
    return c.json({ success: true });
  });

  routes.get('/browser/autofill', (c) => c.json(autofill(c)));

  routes.put('/browser/autofill', async (c) => {
    const { part, values, id, label, default: isDefault } = await readBody(c);
    const account = signedIn(c);
    const given = isRecord(values) ? values : {};
    if (part !== 'card' && part !== 'bank' && part !== 'contact') return refuse(422, 'Unknown part');
    const invalid = faultsIn(part, given, !id);
    if (invalid.length) refuse(422, { invalid });
    if (part === 'contact') {
      for (const [kind, value] of Object.entries(given)) {
        saved.contacts = saved.contacts.filter((one) => one.accountId !== account.id || one.kind !== kind);
        saved.contacts.push({ accountId: account.id, kind, value: textOf(value) });
      }
      return c.json(autofill(c));
    }

    const others = own<SavedCard | SavedBank>(c, part === 'card' ? saved.cards : saved.banks);
    const known = others.find((one) => one.id === id);
    if (id && !known) refuse(404, 'Nothing is saved under that id');
    if (!known && others.length >= MOST) refuse(422, { invalid: ['limit'] });
    const number = textOf(given[part === 'card' ? 'cc-number' : 'bank-number']);
    const entry = {
      id: known?.id ?? randomUUID(),
      accountId: account.id,
      label: typeof label === 'string' ? label : (known?.label ?? ''),
      last4: lastFour(number) || (known?.last4 ?? ''),
      default: isDefault === true || (known?.default ?? others.length === 0),
      sites: known?.sites ?? [],
    };
    if (entry.default) for (const other of others) other.default = false;
    if (part === 'card') {
      const before = saved.cards.find((one) => one.id === known?.id);
      const brand = number ? (BRANDS[number[0] ?? ''] ?? '') : (before?.brand ?? '');
      const card = { ...entry, brand, exp: textOf(given['cc-exp']) || (before?.exp ?? '') };
      saved.cards = before ? saved.cards.map((one) => (one === before ? card : one)) : [...saved.cards, card];
    } else {
      const before = saved.banks.find((one) => one.id === known?.id);
      const bank = { ...entry, name: textOf(given['bank-name']) || (before?.name ?? '') };
      saved.banks = before ? saved.banks.map((one) => (one === before ? bank : one)) : [...saved.banks, bank];
    }
    return c.json(autofill(c));
  });

  routes.delete('/browser/autofill', (c) => {
    const { id: accountId } = signedIn(c);
    const { part, id } = c.req.query();
    const isOther = (one: { accountId: string; id?: string }) => one.accountId !== accountId || one.id !== id;
    if (part === 'card') saved.cards = saved.cards.filter(isOther);
    if (part === 'bank') saved.banks = saved.banks.filter(isOther);
    if (part === 'contact') saved.contacts = saved.contacts.filter((one) => one.accountId !== accountId);
    return c.json(autofill(c));
  });

  return routes;
}
