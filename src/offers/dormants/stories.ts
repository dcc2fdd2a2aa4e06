/*
 * Shows the presents, the machines and the lobby window for a player who has just come back.
 */
import { scrollGamesTable } from '../../lobby/hall/api.ts';
import type { Host } from '../../runtime/host.ts';
import type { Player } from '../../stand-in/player.ts';
import { stories } from '../../stand-in/story.ts';
import { days } from '../../stand-in/time.ts';
import { dormantPreview } from './preview.ts';
import { loadDormantInfo } from './server.ts';
import { returnAfter } from './stand-in.ts';
import { welcome } from './welcome.ts';

/**
 * 40 days make five weeks, enough for the fifth present that the first story looks for.
 */
const returns = (player: Player) => returnAfter(player, days(40));

/**
 * welcome only reads what is stored and would return at once if the info were not loaded first.
 */
async function opens(host: Host): Promise<void> {
  await loadDormantInfo(host);
  await welcome(host);
}

export default stories(
  { isAlone: true },
  {
    presents: { happens: returns, opens, sees: '(//skuAmount[@text])[5]' },
    machines: { happens: returns, opens, taps: ['//rewardsStep//collectBtn'], sees: 'machineBtn' },
    lobby: {
      given: returns,
      // The hall's item is found by the type of the preview, so the two have to agree.
      opens: (host) => scrollGamesTable(host, { itemId: `preview ${dormantPreview.type}`, alignment: 'Centre', isImmediate: true }),
      sees: 'previewBtn',
      isInRoom: true,
      closes: [],
    },
  },
);
