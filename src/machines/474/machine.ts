import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { numbersDrawing } from '../../machine/kit/numbers-drawing.ts';
import { machine } from '../../machine/machine.ts';
import { airplane, parachute, softLanding } from './wilds.ts';

/** Narrower and higher than usual: two of them stand side by side. */
const field = { reels: 5, rows: 5, during: 'always', lines: 25, shape: [0.66, 1.12], uprightShape: [0.66, 1.36] } as const;
const paying = [parachute, airplane, 3, 4, 5, 6, 7, 8, 9, 10];

/** Who jumps from the first field lands on the second. */
export const m474 = machine(474, {
  fields: [field, field],
  icons: { paying },
  // Airplanes are silent, and parachutes are heard where a line has nothing else.
  winLineOptions: {
    iconIdSoundMapping: Object.fromEntries(paying.filter((icon) => icon !== airplane).map((icon, i) => [icon, i % 4])),
    soundsAlone: [parachute],
  },
  panel: { welcome: 'machine_lines_and_feature' },
  features: {
    softLanding,
    freeSpins: freeSpins({ count: 0 }),
    balloons: numbersDrawing({ scene: 'slot/popups/softLanding/scene.object' }),
    megaWin: megaWin(),
  },
});
