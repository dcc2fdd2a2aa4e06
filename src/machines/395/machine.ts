import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { parcel, parcels } from './parcels.ts';

/** Its free spins begin without a sound, and have another one for wins. */
const freeSpinSounds = (theme: number) => ({ free_spin: false, free_spin_win: `${theme}/free-spin-win` }) as const;

/** Parcels are collected for a draw of three numbers, which pays a pool that every bet has filled. */
export const m395 = machine(395, {
  pictures: { [parcel]: 'parcel' },
  features: { parcels, freeSpins: freeSpins(), megaWin: megaWin() },
  sounds: freeSpinSounds(395),
});

/** It counts the free spins that are left. */
export const m521 = machine(521, m395, { features: { freeSpins: freeSpins({ counter: 'left' }) }, sounds: freeSpinSounds(521) });
