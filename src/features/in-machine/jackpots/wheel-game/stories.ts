import { stories } from '../../../../stand-in/story.ts';
import { giveWheelGame, type WheelConfigId } from './games.stand-in.ts';

const waits = (config: WheelConfigId, stopsAt?: number) => ({
  happens: (player: Parameters<typeof giveWheelGame>[0]) => giveWheelGame(player, config, 10_000, stopsAt),
  sees: 'playBtn',
});

export default stories(
  {},
  {
    regular: waits('regular'),
    premium: waits('premium'),
    highRoller: waits('highRoller'),
    royal: waits('royal'),
    regularWon: { ...waits('regular', 6), taps: ['playBtn'], sees: 'wonTxt' },
    royalWon: { ...waits('royal', 18), taps: ['playBtn'], sees: 'poolTxt' },
  },
);
