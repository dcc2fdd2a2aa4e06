import { cells, type Spin } from '../../machine/answer.ts';
import { writeOffered } from '../../machine/kit/offered.ts';
import { pickFrom } from '../../machine/kit/pick-bonus.ts';
import { feature, scattersOf } from '../../machine/machine.ts';
import { play, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { minigameIdIn } from '../../machine/wire/records.ts';
import { clamp } from '../../runtime/numbers.ts';
import { par, type Step, wait } from '../../runtime/steps.ts';

export const scene = 'slot/popups/minigameSelector/scene.object';
/** The lowest one first. Whoever has won one may also choose any below it. */
export const minigameIdsSortedByRange = [1, 2, 3] as const;
/** By mode, in the same order. */
export const rounds = [
  { medal: 'bronze', spins: 14, multiplier: 2 },
  { medal: 'silver', spins: 10, multiplier: 3 },
  { medal: 'gold', spins: 7, multiplier: 5 },
] as const;
const scattersNeeded = 3;
const dimMs = 700;

const itemOf = (index: number) => `${scene}.item_${index}`;

export function createDto(minigameId: number) {
  const last = minigameIdsSortedByRange.findIndex((id) => id === minigameId);
  if (last < 0) throw new Error(`Minigame with id '${minigameId}' is not registered.`);
  const indexes = [...minigameIdsSortedByRange.keys()];
  return { activeItemIndexes: indexes.slice(0, last + 1), notActiveItemIndexes: indexes.slice(last + 1) };
}

/** Where the server has another number for it, the scatters tell how high it is. */
function wonIn(spin: Spin, { machine }: Slot): number {
  const [told, ids] = [minigameIdIn(spin), minigameIdsSortedByRange];
  const step = clamp(cells(spin, ...scattersOf(machine)).length - scattersNeeded, 0, ids.length - 1);
  return ids.some((id) => id === told) ? told : ids[step]!;
}

function select(spin: Spin, m: Slot): Step<Slot> {
  const { activeItemIndexes: active, notActiveItemIndexes: others } = createDto(wonIn(spin, m));
  return pickFrom(scene, active.map(itemOf), {
    meanwhile: par(
      writeOffered(
        rounds.map((_, item) => itemOf(item)),
        () => true,
      ),
      ...active.map((item) => play(itemOf(item), 'up')),
      ...others.map((item) => play(itemOf(item), 'dim')),
    ),
    reveal: (selected) => [
      ({ spin: { freeSpins } }) => setText(`${itemOf(selected)}.value`, freeSpins.won),
      rounds.map((_, item) => item !== selected && set(itemOf(item), 'dim')),
      play(itemOf(selected), 'win'),
      wait(dimMs),
    ],
  });
}

/** Three, four or five scatters open the podium up to bronze, silver or gold. */
export const podium = feature({
  when: ({ next }) => next === 'bonus',
  play: { bonus: select },
  brings: { miniGame: 'podium' },
});
