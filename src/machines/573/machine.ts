import type { Spin } from '../../machine/answer.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { stickyWilds } from '../../machine/kit/sticky-wilds.ts';
import { machine } from '../../machine/machine.ts';
import { at } from '../../machine/phases.ts';
import { bigIcon } from '../../machine/reels/tiles.ts';
import { play, set, tap, setText, withPopup } from '../../machine/screen.ts';
import type { Slot } from '../../machine/slot.ts';
import { claimBonus } from '../../machine/steps/bonus.ts';
import { money } from '../../machine/steps/money.ts';
import { panel } from '../../machine/steps/panel.ts';
import { sound } from '../../machine/steps/sounds.ts';
import { showWin } from '../../machine/steps/win-lines.ts';
import { easeOut, par, race, type Step, wait } from '../../runtime/steps.ts';
import { goldenPanda, priority, scatter, sticky, wild } from './icons.ts';
import { isFull, progressBesideScatters, progressPanels } from './progress-panels.ts';

export const startScene = 'slot/popups/panda/scene.object';

const series = freeSpins({ modes: [0, 1], start: false });

/** Tells which icon is going to stay. */
const maskPopup = ({ freeSpins: { total, mode } }: Spin): Step<Slot> => {
  const [show, tapped] = [play(`${startScene}.popup`, 'show'), tap([`${startScene}.btn_start`])];
  return withPopup(startScene, [
    setText(`${startScene}.txt_freeSpins`, total),
    set(`${startScene}.icons`, `state_${mode}`),
    (m) => (m.auto ? race([show, wait(1500)], tapped) : par(show, tapped)),
  ]);
};

const plain = [2, 3, 4, 5, 6, 7, 8, 9, 10, 11];
const [tallPanda, tallTiger] = [bigIcon(2, 3, { onlyWhole: true }), bigIcon(3, 2, { onlyWhole: true })];

/** Panda and tiger keep the balance: two bars lead to their fight, and masks stay on the reels in free spins. */
export const m573 = machine(573, {
  fields: [{ reels: 5, rows: 3, stopEasing: easeOut }], // its tall symbols glide to rest
  icons: { wild, scatter, paying: plain },
  wildIcons: [goldenPanda],
  pictures: {
    13: 'mask-panda',
    14: 'mask-tiger',
    15: 'bamboo',
    16: 'drum',
    [goldenPanda]: 'golden-panda',
    [tallPanda.complexIndex]: 'tall-panda',
    [tallTiger.complexIndex]: 'tall-tiger',
  },
  bigIcons: [tallPanda, tallTiger],
  oversize: { [goldenPanda]: 1.2 },
  drawOrder: [{ icons: [goldenPanda] }, { icons: priority, inView: true }],
  winLineOptions: {
    iconIdSoundMapping: {
      ...Object.fromEntries(plain.map((icon, i) => [icon, i])),
      ...Object.fromEntries([wild, goldenPanda, ...sticky].map((icon) => [icon, plain.length])),
    },
  },
  sounds: { free_spin: false, reels_free_spin: false, free_spin_stop: 'reel-stop-5' }, // in free spins only the stops are heard
  features: {
    tallSymbols: {},
    freeSpins: {
      ...series,
      freeSpinsBegin: [
        par(series.scatters, progressBesideScatters),
        ({ spin }) => (spin.freeSpins.first ? maskPopup(spin) : series.startPopup),
        par(series.background, series.showCounter),
      ],
    },
    masks: stickyWilds({ icons: sticky }),
    progressPanels,
    battle: machineGame({ name: 'battle', type: 'LanternBattle', asPrize: true }),
    megaWin: megaWin(),
  },
  flow: {
    // A full bar speaks for itself: no line is shown beside it.
    STOP_TO_SCATTER: [
      panel.stop,
      at('beforeWinLines'),
      (m) => (isFull(m.spin) ? money.count : par(showWin, at('duringWinLines'))),
      at('afterWinLines'),
      panel.off,
      sound.stopSpin,
      at('bonus'),
      claimBonus,
    ],
  },
});
