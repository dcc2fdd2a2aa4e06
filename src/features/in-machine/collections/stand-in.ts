/*
 * Keeps the player's collections on machine 698 and plays their server. The symbols of a spin are
 * counted against the current set, and new finds are kept. A full set pays coins and gives way to
 * the next, and the player is told the whole state after each find.
 */
import { hears, Spun } from '../../../stand-in/events.ts';
import { coinsWorthBets, grant } from '../../../stand-in/inventory.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { CollectionsServer, type CollectionsState, CollectionsUpdated } from './server.ts';

const machine = 698;
const unlockLevel = 12;
/** A symbol is found when the reels show so many of it. Later sets want more. */
const sets = [
  { icons: [2, 4, 6, 8], needs: 3, bets: 10 },
  { icons: [3, 5, 7, 9], needs: 4, bets: 40 },
  { icons: [2, 3, 4, 5], needs: 5, bets: 150 },
];

export const collectionsOf = keeps('collections', () => ({ set: 0, found: [] as number[] }));

function stateOf(player: Player): CollectionsState {
  // The set counts from 0 here and from 1 in the answer. After the third set it is 3: the state is
  // hidden, still says set 3 of 3 and has no items.
  const { set, found } = collectionsOf(player);
  return {
    collectionsId: machine,
    isUnlocked: player.level >= unlockLevel,
    isHidden: set >= sets.length,
    unlockLevel,
    set: Math.min(set + 1, sets.length),
    sets: sets.length,
    items: (sets[set]?.icons ?? []).map((iconId) => ({ iconId, isFound: found.includes(iconId) })),
  };
}

hears(Spun, (player, { machine: played, icons = [] }) => {
  if (played !== machine || player.level < unlockLevel) return;
  const kept = collectionsOf(player);
  const set = sets[kept.set];
  // All sets are done.
  if (!set) return;
  // Places on the reels don't matter, only the number: 4, 4, 4, 6, 6 with a need of 3 finds 4 but
  // not 6. Symbols found before are left out, so `found` never holds one twice.
  const found = set.icons.filter((icon) => !kept.found.includes(icon) && icons.filter((one) => one === icon).length >= set.needs);
  if (found.length === 0) return;
  kept.found.push(...found);
  const isFull = kept.found.length === set.icons.length;
  // Moves on before `stateOf` is read, so the message already shows the next set with nothing
  // found. `set` still points to the full one, whose bets are paid below.
  if (isFull) Object.assign(kept, { set: kept.set + 1, found: [] });
  const rewards = isFull ? grant(player, [coinsWorthBets(player, set.bets)]) : [];
  tell(player, CollectionsUpdated, { ...stateOf(player), rewards }, { confirm: false });
});

export const collectionsStandIn = standIn(CollectionsServer, { state: stateOf });
