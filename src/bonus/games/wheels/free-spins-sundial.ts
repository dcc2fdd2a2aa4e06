import { freeSpinsWheel } from './free-spins.ts';

export default freeSpinsWheel({ assets: 'MultiWheel/Sundial', sectors: 8, isWithExternalWheelWinAnimation: true });
