import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { residents } from '../../../stand-in/residents.ts';
import { stories } from '../../../stand-in/story.ts';
import { hours } from '../../../stand-in/time.ts';
import { Clans } from '../clans/api.ts';
import { askToJoin, clans } from '../clans/clans.stand-in.ts';
import { joinStoryClan, leadStoryClan } from '../clans/story-clan.stand-in.ts';
import { bonusFrom, wallOf, write } from './wall.stand-in.ts';

/** Nobody else has talked on the wall. */
function lead(player: Player, name: string) {
  const clan = leadStoryClan(player, name);
  clan.requests.splice(0);
  Object.assign(wallOf(clan.id), { lines: [], livedUntil: clock.now() });
  const [ada, ben, cho] = clan.members.map(({ id }) => id) as [number, number, number];
  write(clan, { channel: 'CHAT', by: ada, text: 'Two more spins and the chest is ours!' });
  write(clan, { channel: 'CHAT', by: ben, text: 'Who is up for the pearl dive later?' });
  write(clan, { channel: 'CHAT', by: ben, stickerId: 'party-popper' });
  write(clan, { channel: 'CHAT', by: player.id, text: 'Well played! Next one is mine.' });
  return { clan, ada, ben, cho };
}

const openWall = (host: Host) => host.publish(Clans.openWall);

export default stories(
  { isAlone: true, opens: openWall, sees: 'messageTxt' },
  {
    chat: { given: (player) => void lead(player, 'Tide Turners') },
    'among residents': { given: (player) => void joinStoryClan(player, 'The Sandpipers') },
    'something for everybody': {
      given(player) {
        const { clan, ada, cho } = lead(player, 'Lucky Anchors');
        const endsAt = clock.now() + hours(5);
        write(clan, { channel: 'BONUS', by: cho, assetId: 'wall_bigWin', payload: bonusFrom('story', endsAt) });
        askToJoin(
          clan,
          residents.find((one) => !clans.memberOf(clan, one))!,
        );
        write(clan, {
          channel: 'TOURNAMENT',
          by: ada,
          assetId: 'clan_tournament_news',
          payload: { tournamentId: '1', endTs: endsAt, expirationTs: endsAt },
        });
      },
      sees: 'rejectBtn',
    },
    'gifts and rewards': {
      given(player) {
        const { clan, ada, ben, cho } = lead(player, 'Pearl Divers');
        const endsAt = clock.now() + hours(5);
        const wish = { feature: 'PickABoom', itemId: 'pickaboom', requesterUserId: String(ben), userName: 'Ben' };
        write(clan, { channel: 'TRADE', by: ada, assetId: 'wall_gave', payload: wish });
        const reward = { challengeId: '1', rewardId: '1', bundleId: 'wall_bonus', endTs: endsAt, expirationTs: endsAt };
        write(clan, { channel: 'CHALLENGE', assetId: 'clan_challenge_done', payload: reward });
        write(clan, { channel: 'BONUS', by: cho, assetId: 'wall_bigWin', payload: bonusFrom('story of yesterday', clock.now() - 1) });
      },
    },
    'nobody has said anything': {
      given: (player) => void Object.assign(wallOf(lead(player, 'Silent Shells').clan.id), { lines: [] }),
      sees: 'inputField',
    },
    'stickers and wishes': { given: (player) => void lead(player, 'Deck Hands'), taps: ['extrasBtn'], sees: 'stickerPicture' },
  },
);
