import { faces } from '../../machines/registry.ts';
import { clock } from '../../runtime/clock.ts';
import { operators } from '../../stand-in/operators.ts';
import type { Player } from '../../stand-in/player.ts';
import { seeded } from '../../stand-in/residents.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { days } from '../../stand-in/time.ts';
import { PlaylistsServer } from './server.ts';

const week = () => Math.floor(clock.now() / days(7));

/** Eight of the machines that are open to the player, other ones every week: they fill two lines on every screen. */
const picksFor = ({ level }: Player) =>
  seeded('picks', week())
    .shuffle(faces)
    .filter((face) => face.level <= level)
    .slice(0, 8)
    .map(({ machine }) => machine);

operators({
  assets: {
    weekly_picks: (player) => [
      { name: 'playlistName', kind: 'TEXT', data: 'playlist_picks' },
      { name: 'playlistDescription', kind: 'TEXT', data: 'playlist_picks_line' },
      { name: 'playlistTextColor', kind: 'TEXT', data: '#ffffff' },
      { name: 'coverContent', kind: 'IMAGE', data: `tiles/${picksFor(player)[0]}/heroes` },
    ],
  },
});

export const playlistsStandIn = standIn(PlaylistsServer, {
  playlists: (player) => ({
    guid: `week-${week()}`,
    lists: [
      {
        id: 'picks',
        machineIds: picksFor(player),
        assetId: 'weekly_picks',
        clientInfo: { expanded: false, displayNumbers: true, shouldDisplayExpiration: true },
        expirationTsMillis: (week() + 1) * days(7),
      },
    ],
  }),
});
