/**
 * Picks one effect for an action from an account's stored rules. The rules live in a plain list
 * that starts empty.
 */
type Effect = 'require' | 'allow';

export type ApprovalRule = {
  id: string;
  accountId: string;
  effect: Effect;
  category: string;
  /** Null: any target. */
  target: string | null;
  bot_id: string | null;
};

type ApprovalsState = { rules: ApprovalRule[] };

export const seedApprovals = (): ApprovalsState => ({ rules: [] });

/** The account's rule for an action. "require" wins over "allow". */
export function ruleFor(
  { rules }: ApprovalsState,
  accountId: string,
  category: string,
  target: string,
): Effect | null {
  const effects = rules
    .filter((one) => one.accountId === accountId && one.category === category)
    .filter((one) => one.target === null || one.target === target)
    .map(({ effect }) => effect);
  // Null means that no rule matched, so the caller chooses the default. The order of the rules
  // doesn't matter for "require": both ['allow', 'require'] and ['require', 'allow'] give
  // 'require'.
  return effects.includes('require') ? 'require' : (effects[0] ?? null);
}
