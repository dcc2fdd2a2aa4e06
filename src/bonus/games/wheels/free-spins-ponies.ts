import { freeSpinsWheel } from './free-spins.ts';

export default freeSpinsWheel({ assets: 'MultiWheel/Ponies', sectors: 10 });
