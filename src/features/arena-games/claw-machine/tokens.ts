import { perSession } from '../../../runtime/host.ts';
import { totalTokens } from '../kit/api.ts';
import { claw } from './server.ts';

/** By how many tokens the player's balance has changed last, since somebody has first asked. */
export const lastDelta = perSession((session) => {
  const tokens = session.get(claw.tokens);
  const last = { amount: 0 };
  let before = tokens.isKnown ? totalTokens(tokens.value) : undefined;
  session.on(tokens.changed, (now) => {
    const total = totalTokens(now);
    if (before !== undefined && total !== before) last.amount = total - before;
    before = total;
  });
  return last;
});
