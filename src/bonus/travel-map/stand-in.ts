import type { Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { heldBonusGame } from '../games.stand-in.ts';
import { journeyOf, setOff, settle } from './rules.stand-in.ts';
import { MapServer, type MapState } from './server.ts';
import { type Skin, skinOf, ticketCount, wayLength, ways } from './skins.ts';

const skinFor = (id: number): Skin => skinOf(id) ?? refuse(404, `Machine ${id} has no travel map.`);

function tell(player: Player, skinId: number): MapState {
  const { locations } = skinFor(skinId);
  const journey = journeyOf(player, skinId);
  settle(player, journey);
  const { at, path, mayChoose, jackpotWon, gameId } = journey;
  const game = heldBonusGame(player, gameId);
  return {
    activePath: path && {
      from: locations[path.from]!,
      to: locations[path.to]!,
      level: path.level,
      levelIncreased: path.isFresh,
      reachedMaxLevel: path.level === wayLength,
    },
    locations: locations.map((name, i) => ({ name, areUserThere: i === at })),
    selectable: mayChoose
      ? ways.flatMap(([from, to], groupId) =>
          from === at ? [{ groupId, type: 'PATH', info: { from: locations[from]!, to: locations[to]! } }] : [],
        )
      : [],
    tickets: locations.slice(0, ticketCount).map((type, i) => ({ type, level: i < journey.tickets ? 1 : 0 })),
    jackpotWon,
    miniGame: game && { id: game.gameId, type: game.type, external: true },
  };
}

export const travelMapStandIn = standIn(MapServer, {
  getMapState: (player, { skinId }) => tell(player, skinId),
  selectProgress(player, { skinId, selectedProgressGroupId }) {
    if (!setOff(player, skinFor(skinId), skinId, selectedProgressGroupId)) refuse(409, `No way ${selectedProgressGroupId} begins here.`);
    return tell(player, skinId);
  },
});
