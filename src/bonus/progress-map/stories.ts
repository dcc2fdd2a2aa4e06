import { ProgressMap } from '../../machine/api.ts';
import type { Host } from '../../runtime/host.ts';
import type { Player } from '../../stand-in/player.ts';
import { residents } from '../../stand-in/residents.ts';
import { stories } from '../../stand-in/story.ts';
import { companies, fillPath, pathOf, placeOf } from './path.rules.stand-in.ts';
import { fillHike, hikeOf } from './pinecrest.rules.stand-in.ts';
import { estateOf, fillMap } from './rules.stand-in.ts';

const opens = (map: string) => (host: Host) => host.publish(ProgressMap.open, { gameId: 444, map });
/** Some of it stands already. */
const given = (key: string) => (player: Player) => {
  fillMap(player, key, 5000);
  estateOf(player, key).buildings = [3, 1, 0].map((count) => ({ isBuilt: true, count })).concat({ isBuilt: false, count: 0 });
};
const closes = ['btn_backToGame'];

export default stories(
  { machine: 444 },
  {
    boats: { given: given('BOATS_MAP'), opens: opens('BOATS_MAP'), sees: 'btn_backToGame', closes },
    'boats guard': {
      given: given('BOATS_MAP'),
      opens: opens('BOATS_MAP'),
      taps: ['item_0'],
      sees: 'buyBtn',
      closes: ['closeBtn', ...closes],
    },
    path: {
      given: (player) => {
        fillPath(player, 'PATH_MAP', 5000);
        pathOf(player, 'PATH_MAP').position = 3;
      },
      opens: opens('PATH_MAP'),
      sees: 'btn_backToGame',
      closes,
    },
    'path with members': {
      given(player) {
        pathOf(player, 'PATH_MAP').position = 3;
        companies.open({}, [player, residents.find(({ id }) => placeOf(id, 'PATH_MAP') === 2)!]);
      },
      opens: opens('PATH_MAP'),
      taps: ['user_2'],
      sees: 'clanList',
      closes,
    },
    'path to a game': {
      given: (player) => {
        fillPath(player, 'PATH_MAP', 5000);
        pathOf(player, 'PATH_MAP').position = 3;
      },
      opens: opens('PATH_MAP'),
      taps: ['item_4'],
      sees: 'gameInfo',
      mustBePlayed: true,
    },
    'boat sets sail': {
      given: given('BOATS_MAP'),
      opens: opens('BOATS_MAP'),
      taps: ['set_sail_1', 'yesBtn'],
      sees: 'item_5',
      mustBePlayed: true,
    },
    hike: {
      given: (player) => void Object.assign(hikeOf(player, 'PINECREST'), { position: 7, bet: 5000 }),
      opens: opens('PINECREST'),
      sees: 'btn_backToGame',
      closes,
    },
    'hike to a coin grab': {
      given(player) {
        hikeOf(player, 'PINECREST').position = 7;
        fillHike(player, 'PINECREST', 5000, 493);
      },
      opens: opens('PINECREST'),
      sees: 'gameInfo',
      mustBePlayed: true,
    },
    barns: { given: given('BARNS_MAP'), opens: opens('BARNS_MAP'), sees: 'btn_backToGame', closes },
    'barns rules': {
      given: given('BARNS_MAP'),
      opens: opens('BARNS_MAP'),
      taps: ['//infoBtn[..//btn_backToGame]'],
      sees: 'closeBtn',
      closes: ['closeBtn', ...closes],
    },
  },
);
