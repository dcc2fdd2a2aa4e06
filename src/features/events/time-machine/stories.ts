import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { timeMachineOf } from './stand-in.ts';

const charged = (machine: number, battery: number, savedWin: number) => (player: Player) =>
  void Object.assign(timeMachineOf(player, machine), { battery, savedWin });

export default stories(
  { taps: ['timeMachineBtn'], sees: 'savedWinTxt' },
  {
    half: { machine: 348, given: charged(348, 55, 84_000) },
    full: { machine: 348, given: charged(348, 100, 420_000), sees: 'noBtn' },
    night: { machine: 375, given: charged(375, 30, 0) },
  },
);
