import { iconsOf } from '../../../machine/machine.ts';
import { ReelsDealt } from '../../../machine/stand-in/server-spin.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { hears } from '../../../stand-in/events.ts';
import { charge } from '../../../stand-in/inventory.ts';
import { keeps } from '../../../stand-in/player.ts';
import { playsBonusGame } from '../../games.stand-in.ts';
import entry from './bonus-games.ts';
import { PARCEL_BTN, SELECTION_POPUP_GEMS_BTN, SELECTION_POPUP_MISS_OUT_YES_BTN, SELECTION_POPUP_PLAY_BTN } from './model.ts';

const free = { itemId: SELECTION_POPUP_PLAY_BTN, boosterReward: { spinLimit: 10, boosterValue: 1 }, gems: 0 };
const upgrade = { itemId: SELECTION_POPUP_GEMS_BTN, boosterReward: { spinLimit: 25, boosterValue: 3 }, gems: 40 };

/** Of each machine; that of machine 0 helps in all. */
export const wildBoostersOf = keeps('wildBoosters', (): Record<number, { spins: number; wilds: number }> => ({}));

playsBonusGame<{ roundId: number; isOver: boolean }>({
  types: entry.types,
  begin: () => ({ roundId: 0, isOver: false }),
  choices: ({ roundId }) =>
    roundId === 0 ? [PARCEL_BTN] : [SELECTION_POPUP_PLAY_BTN, SELECTION_POPUP_GEMS_BTN, SELECTION_POPUP_MISS_OUT_YES_BTN],
  play(game, choice, _, owner) {
    game.isOver = game.roundId++ > 0;
    const taken = [free, upgrade].find(({ itemId }) => itemId === choice);
    if (!owner || !taken) return;
    charge(owner.player, SkuId.GEMS, taken.gems);
    const boosters = wildBoostersOf(owner.player);
    const { spins, wilds } = boosters[owner.machine] ?? { spins: 0, wilds: 0 };
    const { spinLimit, boosterValue } = taken.boosterReward;
    boosters[owner.machine] = { spins: spins + spinLimit, wilds: Math.max(wilds, boosterValue) };
  },
  prize: ({ isOver }) => (isOver ? {} : undefined),
  tell: ({ roundId }) => ({ roundId, boosterItemInfos: [free, upgrade] }),
});

hears(ReelsDealt, (player, spin) => {
  if (spin.kind !== 'spin') return;
  const held = wildBoostersOf.peek(player);
  const machine = held[spin.edition] ? spin.edition : 0;
  if (!held[machine]) return;
  const boosters = wildBoostersOf(player);
  const booster = boosters[machine]!;
  const { wild } = iconsOf(spin.rulebook.machine);
  const plain = spin.cells.filter((cell) => spin.rulebook.paying.includes(spin.iconAt(cell)));
  for (const cell of spin.random.shuffle(plain).slice(0, booster.wilds)) spin.set(cell, wild);
  if (--booster.spins <= 0) delete boosters[machine];
});
