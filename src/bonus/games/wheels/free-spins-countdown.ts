import { freeSpinsWheel } from './free-spins.ts';

export default freeSpinsWheel({ assets: 'MultiWheel/Countdown', sectors: 12, isWithExternalWheelWinAnimation: true });
