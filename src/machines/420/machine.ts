import { externalBonus } from '../../machine/kit/external-bonus.ts';
import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { feature, machine } from '../../machine/machine.ts';
import { musicVolume } from '../../machine/screen.ts';

const wind = 19;

const during = (volume: 'silent' | 'high') => {
  const change = () => musicVolume(volume);
  return feature({ play: { freeSpinsBegin: change, freeSpinsEnd: change } });
};

/** Free spins in the blazing sun. The gulch falls silent whenever they are announced or paid. */
export const m420 = machine(420, {
  pictures: { [wind]: 'wind' },
  features: {
    windmill: externalBonus({ type: 'KestwillowWheel', icon: wind }),
    silence: during('silent'),
    freeSpins: freeSpins({ count: 10 }),
    megaWin: megaWin(),
    restoredMusic: during('high'),
  },
});
