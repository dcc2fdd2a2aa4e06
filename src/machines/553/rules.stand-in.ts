import { boardsOfType } from '../../machine/kit/coin-grab-types.stand-in.ts';
import { shareFor } from '../../machine/stand-in/reels.ts';
import type { ServerRules } from '../../machine/stand-in/rules.ts';
import { fakeIconId, fastCashGlowIconIndexes, jackpotIcons, tip } from './icons.ts';
import { m553 } from './machine.ts';
import { roofs } from './roofs.ts';

const needs = 6;

export const serverRules: ServerRules = {
  opening: { cashIconReelInfos: [{ iconId: tip, multipliers: [1] }] },
  icons: { [tip]: shareFor(needs, m553), [fakeIconId]: 0, ...Object.fromEntries(fastCashGlowIconIndexes.map((icon) => [icon, 0])) },
  // Listed after the coin grab, which has laid its coins by now.
  features: { roofs: boardsOfType({ types: roofs, kinds: { bets: { [tip]: 1 }, jackpots: jackpotIcons }, needs }) },
};
