import type { Host } from '../../../runtime/host.ts';
import { coinsAndGems, coinsWorthBets } from '../../../stand-in/inventory.ts';
import { tell } from '../../../stand-in/people.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { ClanChestsCycleFinished, Clans, LeaguePointsReceived } from '../clans/api.ts';
import { earnedOf } from '../clans/clans.stand-in.ts';
import { memberWith } from '../clans/story-clan.stand-in.ts';

const arena = (host: Host) => host.ask(Clans.openArena, { activationSource: 'story' });

const reaches = (player: Player) =>
  tell(
    player,
    LeaguePointsReceived,
    {
      amount: 60,
      userBalance: 5000,
      totalPoints: 60,
      sourceType: 'spin in 664',
      sourceId: '1',
      maxChestAchieved: false,
      achievedChests: [{ assetId: 'clan_chest_silver' }],
    },
    { confirm: false },
  );

const weekIsOver = (player: Player) =>
  tell(player, ClanChestsCycleFinished, {
    rewardId: '1',
    assetId: 'clan_chest_gold',
    points: 18_250,
    place: 2,
    rewards: [coinsWorthBets(player, 230)],
    leaderRewards: coinsAndGems(player, 60, 10),
  });

export default stories(
  { isAlone: true, given: memberWith(7400) },
  {
    'on the card': { opens: arena, sees: 'chestsProgress' },
    rewards: { opens: arena, taps: ['rewardBtn'], sees: 'chestTick' },
    'rewards, had already': {
      given: (player) => void (earnedOf(player).isRedeemed = true),
      opens: arena,
      taps: ['rewardBtn'],
      sees: 'newChallengeHolder',
    },
    'open them now': { opens: arena, taps: ['claimNowBtn'], sees: 'buyBtn' },
    reached: { happens: reaches, sees: 'rewardsBtn' },
    'the week is over': { happens: weekIsOver, sees: 'collectBtn', closes: ['collectBtn'] },
  },
);
