import { revealWidget } from '../../../framework/widgets/reveal.ts';
import { reaches } from '../../../runtime/observable.ts';
import { stories } from '../../../stand-in/story.ts';
import { battleshipRules } from '../battleship/stand-in.ts';
import { diggingRules } from '../digging/stand-in.ts';
import { gameTiles } from '../kit/api.ts';
import { towersRules } from '../towers/stand-in.ts';

export default stories(
  {
    machine: 585,
    given(player) {
      for (const rules of [battleshipRules, diggingRules, towersRules]) rules.giveTokens(player, 2);
    },
    async opens(host) {
      await reaches(host, host.get(gameTiles), (tiles) => 'TOWERS' in tiles); // until then it has its usual tile
      await revealWidget(host, 'TOWERS');
    },
  },
  { tiles: { sees: 'organicTokensTxt', isInRoom: true } }, // the panel may have opened with it
);
