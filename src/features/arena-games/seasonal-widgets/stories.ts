import { revealWidget } from '../../../framework/widgets/reveal.ts';
import { stories } from '../../../stand-in/story.ts';
import { battleshipRules } from '../battleship/stand-in.ts';
import { diggingRules } from '../digging/stand-in.ts';
import { towersRules } from '../towers/stand-in.ts';

export default stories(
  {
    machine: 585,
    given(player) {
      for (const rules of [battleshipRules, diggingRules, towersRules]) rules.giveTokens(player, 2);
    },
    opens: (host) => revealWidget(host, 'TOWERS'),
  },
  { tiles: { sees: 'organicTokensTxt' } },
);
