import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { basket, triggerProgressIcons } from './basket.ts';
import { iconReplacement } from './icon-replacement.ts';

const pictures = ['hot-ball', 'hotter-ball', 'hottest-ball'];

export const m428 = machine(428, {
  fields: [{ reels: 5, rows: 3, lines: 30, firstLine: 1 }],
  icons: { wild: 2, scatter: 1 },
  scatterIcons: triggerProgressIcons,
  pictures: Object.fromEntries(triggerProgressIcons.map((icon, i) => [icon, pictures[i]!])),
  panel: { welcome: 'machine_lines_and_feature' },
  features: { iconReplacement, basket, freeSpins: freeSpins(), megaWin: megaWin() },
});
