import type { Host } from '../../runtime/host.ts';
import { stories } from '../../stand-in/story.ts';
import { Loyalty } from './api.ts';

const coins = (amount: number, multiplier: number) => (host: Host) =>
  host.ask(Loyalty.showCoinsCollected, { amount, multiplier, updateBalance() {} });

export default stories(
  { sees: 'coinsAddedTxt' },
  { 'boosted coins': { opens: coins(3_000_000, 1.5) }, 'coins without a boost': { opens: coins(250_000, 1) } },
);
