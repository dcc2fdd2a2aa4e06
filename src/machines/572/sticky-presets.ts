import { cellOf, type Spin } from '../../machine/answer.ts';
import { feature, iconsOf } from '../../machine/machine.ts';
import { add, play, removeAll, replaceIcon, set } from '../../machine/screen.ts';
import { par } from '../../runtime/steps.ts';

/** By mode of the free spins: the cells that are wild from the first to the last. */
const stickyPresets: Readonly<Record<number, readonly string[]>> = {
  0: ['P_2_1'],
  1: ['P_1_2', 'P_3_0'],
  2: ['P_1_0', 'P_2_1', 'P_3_2'],
};
export const modes = Object.keys(stickyPresets).map(Number);
export const stickyLocations = (mode = 0): readonly string[] => stickyPresets[mode] ?? [];

export const scene = 'slot/popups/StickyWild/scene.object';
const names = (cell: string) => [`preset_${cell}`, `preset_log_${cell}`] as const;

const lay = ({ freeSpins: { mode } }: Spin, wild: number, state: 'show' | 'static') =>
  par(
    ...stickyLocations(mode).map((cell) => {
      const [icon, log] = names(cell);
      return [
        replaceIcon(cellOf(cell), wild),
        add({ icon: wild }, { as: icon, on: cell }),
        add(scene, { as: log, on: cell }),
        state === 'show' ? play(log, state) : set(log, state),
      ];
    }),
  );

export const presets = feature({
  play: {
    beginFreeSpinsExited: (spin, { machine }) => spin.freeSpins.first && lay(spin, iconsOf(machine).wild, 'show'),
    freeSpinsRestore: (spin, { machine }) => lay(spin, iconsOf(machine).wild, 'static'),
    freeSpinsEnd: () => removeAll('preset_'),
  },
});
