import { own, type Spin } from '../../machine/answer.ts';
import { pickFrom } from '../../machine/kit/pick-bonus.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, text } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { chosenItem } from '../../machine/wire/records.ts';
import { int, list, text as word } from '../../runtime/record.ts';
import { par, type Step } from '../../runtime/steps.ts';

export const scene = 'slot/popups/scatterChoice/scene.object';
export const shellCount = 3;
const items = Array.from({ length: shellCount }, (_, item) => `${scene}.item_${item}`);

/** In start and retrigger popups: so many wilds leap into each free spin of this mode. */
export const wildCount = ({ freeSpins }: Spin) => ({ wild_count: { state: `win${freeSpins.mode}` } });

export const respinType = 'RESPIN';
const winTypesIn = own('winTypes', list(word));
const featuresIn = own('scatterFeatures', list({ freeSpins: int, wildCount: int, respins: int }));
const resultsIn = own('miniGameResult', list({ triggerType: word, targetType: word, winType: word, values: list(int) }));

/** What the chosen shell has brought. */
export function pickIn(spin: Spin) {
  const index = chosenItem(spin);
  const winType = winTypesIn(spin)[index] ?? '';
  const respins = resultsIn(spin).find(
    (each) => [each.triggerType, each.targetType, each.winType].join() === `MINI_GAME,${respinType},${respinType}`,
  );
  const won = winType === respinType && respins ? respins.values[0] : featuresIn(spin)[index]?.freeSpins;
  return { index, winType, winAmount: won ?? 0, wildCount: spin.freeSpins.mode, initialFsWinAmount: spin.freeSpins.initialWin };
}

/** The chosen one opens, then the others show what they would have brought. */
const reveal: Step<Slot> = ({ spin }) => {
  const pick = pickIn(spin);
  const contents = items.map((node, item) => {
    const isRespin = winTypesIn(spin)[item] === respinType;
    const { freeSpins = 0, wildCount = 0, respins = 0 } = featuresIn(spin)[item] ?? {};
    return [
      text(`${node}.value`, (item === pick.index ? pick.winAmount : freeSpins || respins) || ''),
      set(`${node}.kind`, isRespin ? 'machine_respins' : 'machine_free_spins'),
      set(`${node}.wild_count`, `win${isRespin ? 0 : wildCount}`),
    ];
  });
  return [contents, par(...items.map((node, item) => play(node, item === pick.index ? 'open' : 'left')))];
};

/** Three scatters bring up three shells. What is in them, the server has decided beforehand. */
export const shells = feature({
  when: (spin) => spin.next === 'bonus',
  play: { bonus: () => pickFrom(scene, items, { reveal: () => reveal }) },
  brings: { miniGame: 'shells' },
});
