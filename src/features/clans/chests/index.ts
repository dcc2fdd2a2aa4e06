import { feature } from '../../../framework/feature.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { ClanChestOutlet, ClanChestsCycleFinished, clanPage, LeaguePointsReceived } from '../clans/api.ts';
import { chestOnCard } from './card-item.ts';
import { openFinishedCycles } from './cycle-finish.ts';
import { followCycles, noteFinishedCycle } from './finished-cycles.ts';
import { followPoints, tellOfReachedChest } from './reached.ts';
import { REWARD_PAGE, rewardPage } from './reward-page.ts';

export default feature({
  always: [
    // Without a place in the bar: the chest on the card leads there.
    clanPage({ id: REWARD_PAGE, caption: 'clan_chests_title', icon: 'Clans/Chests/wood', open: rewardPage }),
    fill(ClanChestOutlet, chestOnCard),
    (host) => host.on(LeaguePointsReceived, (message) => tellOfReachedChest(host, message)),
    followPoints,
    (host) => host.on(ClanChestsCycleFinished, (finish) => noteFinishedCycle(host, finish)),
    followCycles,
  ],
  lobby: [openFinishedCycles],
});
