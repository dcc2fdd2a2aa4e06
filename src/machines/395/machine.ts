import { freeSpins } from '../../machine/kit/free-spins.ts';
import { megaWin } from '../../machine/kit/mega-win.ts';
import { machine } from '../../machine/machine.ts';
import { parcel, parcels } from './parcels.ts';

const winSound = (theme: number) => ({ free_spin_win: `${theme}/free-spin-win` });

/** Parcels are collected for a draw of three numbers, which pays a pool that every bet has filled. */
export const m395 = machine(395, {
  pictures: { [parcel]: 'parcel' },
  features: { parcels, freeSpins: freeSpins(), megaWin: megaWin() },
  sounds: winSound(395),
});

/** It counts the free spins that are left. */
export const m521 = machine(521, m395, { features: { freeSpins: freeSpins({ counter: 'left' }) }, sounds: winSound(521) });
