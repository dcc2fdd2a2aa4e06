import { inFreeSpin } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { swap } from '../../machine/kit/stops.ts';
import { guarded, swapped } from '../../machine/kit/strips.ts';
import { machine } from '../../machine/machine.ts';
import { picturesByKind } from '../../machine/symbols.ts';
import { hyperSpin, hyperSpinScene } from './hyper-spin.ts';
import { feathers, modes, scatter, wild, wildByMode } from './modes.ts';
import { revealedMultiplier } from './multiplier.ts';
import { freeSpinSelection, selection } from './selection.ts';

const paying = [2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12];
const [highIconsSound, lowIconsSound] = [3, 8];
/** Where one of these lies, none of its kind runs past just before. */
const special = [wild, scatter, ...Object.values(wildByMode)];

/** Out of one of six eggs comes a phoenix, with free spins of its own. */
export const m537 = machine(537, {
  lines: 'ways',
  panel: { welcome: 'machine_ways_to_win', featureBet: () => false },
  winLineOptions: {
    iconIdSoundMapping: Object.fromEntries(paying.map((icon) => [icon, icon < 7 ? highIconsSound : lowIconsSound])),
    noWinFade: 1,
    joints: false,
  },
  specialIconsWithSound: { [wild]: 'wild_lands' },
  sounds: { wild_lands: 'scatter-1' },
  icons: { wild, scatter, paying },
  wildIcons: Object.values(wildByMode),
  pictures: { 12: '537-volcano', ...picturesByKind(wildByMode, (mode) => `537-feather-${mode}`) },
  stops: [swap(feathers, { when: inFreeSpin })],
  opening: [swap(feathers, { when: ({ next }) => next === 'freeSpin' })],
  strips: [swapped(feathers, { when: ({ next }) => next === 'freeSpin' })],
  stripsOnAnswer: [guarded(Object.fromEntries(special.map((icon) => [icon, [icon]])), { into: paying })],
  anticipation: [
    {
      icons: [scatter],
      needs: 3,
      from: 2,
      possibleIconsAmountPerReels: [1, 1, 1, 1, 1],
      spinSpeed: 3,
      accelerateMs: 20,
      additionalMs: 1500,
      anticipatorId: 0,
    },
  ],
  anticipators: { 0: { path: hyperSpinScene, highlights: [scatter], dims: true, dimMs: 500 } },
  features: {
    hyperSpin,
    freeSpinSelection,
    revealedMultiplier,
    freeSpins: freeSpins({ count: 0, chosenIn: selection, modes, start: false, retrigger: false, win: 'slot/popups/freespins/win.object' }),
    megaWin: megaWin(),
  },
});
