import { landscape } from '../../../../assets/faces/landscape.ts';
import { art, drawEach, symbolDrawing } from '../../../../assets/package.ts';
import { bell, clink, run, sparkle } from '../../../../assets/sounds/instruments.ts';
import { effect } from '../../../../assets/sounds/track.ts';
import { closedShell, openShell, shellTones } from './shells.art.ts';

const tones = Object.fromEntries(shellTones.map((colours, i) => [i, colours]));

export default [
  art('GlimQuestV3/MiniGame', {
    pictures: {
      ...landscape('shore', { machine: 4, scenery: 'beach', light: 'coral dawn' }),
      ...drawEach(tones, 'closed-', (colours) => symbolDrawing(150, () => closedShell(colours))),
      ...drawEach(tones, 'open-', (colours) => symbolDrawing(150, () => openShell(colours))),
    },
    sounds: {
      open: effect(0.7, -22, (into) => {
        clink(into, { note: 84 });
        run(into, [72, 79, 84], 0.07, bell);
      }),
      jackpot: effect(1.6, -18, (into) => {
        run(into, [60, 64, 67, 72, 76, 79, 84, 88], 0.07, bell);
        sparkle(into, 0.4, 1, 16);
      }),
    },
  }),
  art('quest_gacha_preview', { pictures: { shell: symbolDrawing(170, () => openShell(shellTones[0])) } }),
];
