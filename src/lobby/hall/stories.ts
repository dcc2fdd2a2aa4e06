import { switchFor } from '../../stand-in/flags.ts';
import type { Player } from '../../stand-in/player.ts';
import { stories } from '../../stand-in/story.ts';
import { favoritesOf } from '../favorites/stand-in.ts';
import { markMachines } from '../tiles/api.ts';
import { scrollGamesTable } from './api.ts';
import { openRoom } from './room-requests.ts';

const favorites = [585, 7, 664, 398, 295, 444, 608, 299, 413, 481, 12, 15, 265, 614, 643];
const withFavorites = (player: Player) => (favoritesOf(player).machineIds = favorites.slice(0, 7));
const paged = (player: Player) => switchFor(player, { oneRoomArenaScrolling: false, lobbyClubRoom: true });

export default stories(
  { sees: 'GameButton', isInRoom: true },
  {
    beginner: { isAlone: true, given: (player) => void (player.level = 1) },
    medals: { given: withFavorites, opens: (host) => (markMachines(host, 'Tournament', [1, 7, 585]), host.delay(1e6)) },
    posters: { opens: (host) => scrollGamesTable(host, { itemId: 'banner listed hall BANNERS', alignment: 'Centre', isImmediate: true }) },
    favorites: {
      given: (player) => (favoritesOf(player).machineIds = favorites),
      opens: (host) => openRoom(host, 'FAVORITES'),
      sees: 'allGamesBtn',
    },
    choosing: { given: withFavorites, opens: (host) => openRoom(host, 'FAVORITES'), taps: ['FavoritesDummy'], sees: 'chosen' },
    classics: { given: paged, opens: (host) => openRoom(host, 'CLASSIC'), sees: 'allGamesBtn' },
    club: { given: paged, opens: (host) => openRoom(host, 'GLIMCLUB'), sees: 'glimclubFrameStatic' },
  },
);
