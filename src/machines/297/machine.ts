import { freeSpins, lastWin } from '../../machine/kit/free-spins.ts';
import { machineGame } from '../../machine/kit/machine-game.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { feature, machine } from '../../machine/machine.ts';
import { musicVolume } from '../../machine/screen.ts';
import { goldIcons, goldOffset, iconsToBecomeWild } from './gold-icons.ts';

const series = freeSpins({ count: 8 });

/** The lines of these icons have sounds of their own, for which the music steps back until the reels turn again. */
const soundOf = Object.fromEntries(iconsToBecomeWild.flatMap((icon, i) => [icon, icon + goldOffset].map((id) => [id, i + 1])));
const iconSounds = feature({
  play: {
    duringReelsStart: () => musicVolume('high'),
    beforeWinLines: ({ lines }) => lines.some(({ iconId }) => iconId in soundOf) && musicVolume('low'),
  },
});

export const m297 = machine(297, {
  pictures: { 22: 'gold-bag', 23: 'gold-bank', 24: 'gold-scale' },
  sounds: { gold: 'coins' },
  winLineOptions: { iconIdSoundMapping: soundOf, wildLinesBlink: true },
  features: {
    goldIcons,
    iconSounds,
    lastWin,
    freeSpins: series,
    /** The counter is gone before the last win is shown. */
    indicator: { stopToEndFreeSpinTriggered: series.hideCounter },
    safe: machineGame({ name: 'safe', type: 'VaultWheel' }),
    megaWin: megaWin(),
  },
});
