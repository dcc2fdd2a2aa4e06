import { own, type Spin } from '../../machine/answer.ts';
import { pickFrom } from '../../machine/kit/pick-bonus.ts';
import { feature } from '../../machine/machine.ts';
import { play, set, setText } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { pickIn } from '../../machine/wire/records.ts';
import { int, list, text } from '../../runtime/record.ts';
import { par, type Step } from '../../runtime/steps.ts';

export const scene = 'slot/popups/scatterChoice/scene.object';
export const shellCount = 3;
const items = Array.from({ length: shellCount }, (_, item) => `${scene}.item_${item}`);

/** In start and retrigger popups: so many wilds leap into each free spin of this mode. */
export const wildCount = ({ freeSpins }: Spin) => ({ wild_count: { state: `win${freeSpins.mode}` } });

/** Of a shell with respins. Some servers leave out all but the last word. */
export const respinType = 'SCATTER_TYPE_RESPIN';
const isRespinType = (type = '') => type.endsWith('RESPIN');
const winTypesIn = own('winTypes', list(text));
const featuresIn = own('scatterFeatures', list({ freeSpins: int, wildCount: int, respins: int }));
const resultsIn = own('miniGameResult', list({ triggerType: text, targetType: text, winType: text, values: list(int) }));

const contentsIn = (spin: Spin) =>
  featuresIn(spin).map((feature, i) => ({ ...feature, isRespin: isRespinType(winTypesIn(spin)[i]), winType: winTypesIn(spin)[i] ?? '' }));

/** What the chosen shell has brought, and the others would have. */
export function shellsIn(spin: Spin) {
  const { told, index, chosen, others } = pickIn(spin, contentsIn);
  const respins = resultsIn(told).find(
    ({ triggerType, targetType, winType }) => triggerType === 'MINI_GAME' && isRespinType(targetType) && winType === 'RESPIN',
  );
  const isRespin = chosen?.isRespin ?? spin.next === 'respin';
  const won = chosen?.isRespin && respins ? respins.values[0] : chosen?.freeSpins;
  return {
    index,
    isRespin,
    winType: chosen?.winType ?? '',
    winAmount: won || (isRespin ? spin.respins.left : spin.freeSpins.won),
    wildCount: spin.freeSpins.mode,
    initialFsWinAmount: spin.freeSpins.initialWin,
    others,
  };
}

/** The chosen one opens, then the others show what they would have brought. */
const reveal =
  (picked: number): Step<Slot> =>
  ({ spin }) => {
    const { others, ...pick } = shellsIn(spin);
    const write = (node: string, { isRespin, count, wildCount }: { isRespin: boolean; count: number; wildCount: number }) => [
      setText(`${node}.value`, count || ''),
      set(`${node}.kind`, isRespin ? 'machine_respins' : 'machine_free_spins'),
      set(`${node}.wild_count`, `win${isRespin ? 0 : wildCount}`),
    ];
    const rest = items.filter((_, item) => item !== picked).slice(0, others.length);
    return [
      write(items[picked]!, { ...pick, count: pick.winAmount }),
      rest.map((node, i) => write(node, { ...others[i]!, count: others[i]!.freeSpins || others[i]!.respins })),
      par(play(items[picked]!, 'open'), ...rest.map((node) => play(node, 'left'))),
    ];
  };

/** Three scatters bring up three shells. What is in them, the server has decided beforehand. */
export const shells = feature({
  when: (spin) => spin.next === 'bonus',
  play: { bonus: () => pickFrom(scene, items, { reveal }) },
  brings: { miniGame: 'shells' },
});
