import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine, type Recipe } from '../../machine/machine.ts';
import { cover, name, teaMusic, teaTime, trolley } from './tea-party.ts';

const musicOf = (id: number): Recipe => ({ sounds: { music_freeSpins: false, tea_music: `${id}/music-free-spins` } });

/** A trolley full of cakes, and tea for everybody when a wild comes. */
export const m329 = machine(329, musicOf(329), {
  pictures: { [cover]: 'cover' },
  features: { teaTime: teaTime(false), trolley, freeSpins: freeSpins({ count: 5, chosenIn: name }), teaMusic, megaWin: megaWin() },
});

/** The same in the evening: it counts the spins that are left. */
export const m523 = machine(523, m329, musicOf(523), {
  features: { freeSpins: freeSpins({ count: 5, chosenIn: name, counter: 'left' }), teaTime: teaTime(true) },
});
