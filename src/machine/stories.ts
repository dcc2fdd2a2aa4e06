import { stories } from '../stand-in/story.ts';

export default stories({ machine: 7 }, { idle: {}, outOfCoins: { given: (player) => (player.coins = 0), taps: ['spinBtn'] } });
