import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { hours } from '../../../stand-in/time.ts';
import { Clans } from '../clans/api.ts';
import { askToJoin, clans, enter, found } from '../clans/clans.server.ts';
import { bonusFrom, wallOf, write } from './wall.server.ts';

/** A clan of the player's own, so that nobody else is talking on its wall. */
function lead(player: Player) {
  const clan = found({ name: `Pearl Divers ${player.id}`, avatarId: '16' }, ...clans.newcomers(8));
  enter(clan, player);
  clans.memberOf(clan, player)!.role = 'ADMIN';
  Object.assign(wallOf(clan.id), { lines: [], livedUntil: clock.now() });
  const [ada, ben, cho] = clan.members.map(({ id }) => id) as [number, number, number];
  write(clan, { channel: 'CHAT', by: ada, text: 'Two more spins and the chest is ours!' });
  write(clan, { channel: 'CHAT', by: ben, text: 'Who is up for the <b>pearl dive</b> later? https://example.com {sender}' });
  write(clan, { channel: 'CHAT', by: ben, stickerId: 'party-popper' });
  write(clan, { channel: 'CHAT', by: player.id, text: 'Well played! Next one is mine.' });
  return { clan, ada, ben, cho };
}

const openWall = (host: Host) => host.publish(Clans.openWall);

export default stories(
  { isAlone: true, opens: openWall, sees: 'messageTxt' },
  {
    chat: { given: (player) => void lead(player) },
    'among residents': {
      given: (player) =>
        enter(
          clans.all().find(({ name }) => name === 'Moonlight Crew')!,
          player,
        ),
    },
    'something for everybody': {
      given(player) {
        const { clan, ada, cho } = lead(player);
        const endsAt = clock.now() + hours(5);
        write(clan, { channel: 'BONUS', by: cho, assetId: 'wall_bigWin', payload: bonusFrom('story', endsAt) });
        askToJoin(clan, clans.newcomers(1)[0]!);
        write(clan, {
          channel: 'TOURNAMENT',
          by: ada,
          assetId: 'wall_bigWin',
          payload: { tournamentId: '1', endTs: endsAt, expirationTs: endsAt },
        });
      },
      sees: 'rejectBtn',
    },
    'stickers and wishes': { given: (player) => void lead(player), taps: ['extrasBtn'], sees: 'stickerPicture' },
  },
);
