import { wait } from '../../../runtime/steps.ts';
import type { BonusGame } from '../../api.ts';
import { freeSpinsPopup, giveFreeSpins } from '../../machine-kit/end-popup.ts';
import { oneSpin } from './one-spin.ts';

interface FreeSpinsWheel {
  readonly assets: string;
  readonly sectors: number;
  /** The free spins of this one are the machine's super ones. */
  readonly isSuperFs?: boolean;
  /** What was won leaves the wheel, and fills the screen. */
  readonly isWithExternalWheelWinAnimation?: boolean;
}

/** As on billiard balls: a 6 upside down would be a 9. */
const turnedNumber = (number: number) => `${number}${number === 6 || number === 9 ? '.' : ''}`;

/** A wheel that gives its machine free spins. */
export const freeSpinsWheel = ({
  assets,
  sectors,
  isSuperFs = false,
  isWithExternalWheelWinAnimation = false,
}: FreeSpinsWheel): BonusGame =>
  oneSpin({
    assets,
    scene: `${assets}/game/scene@.object`,
    button: 'btn_start',
    buttonStates: ['up', 'dis'],
    sectors,
    createSectorInfo: ({ rewards: [reward] }) => ({ freeSpins: reward?.info.amount ?? 0 }),
    label: ({ freeSpins }) => turnedNumber(freeSpins),
    prepare: (_, { set }) => isSuperFs && set('kind', 'super'),
    end: ({ freeSpins }, _, actions, game) => {
      // Another machine's wheel looks like an ordinary one.
      const freeSpinMode = Number(isSuperFs || game.type.includes('SuperFreeSpin'));
      return [
        isWithExternalWheelWinAnimation && actions.play('external_win', 'win'),
        freeSpinsPopup(freeSpins, actions, giveFreeSpins(game, { freeSpins, freeSpinMode }, actions)),
        wait(60),
      ];
    },
  });
