import { IGameSession } from '../../net/session.ts';
import type { Host } from '../../runtime/host.ts';
import { Random } from '../../runtime/random.ts';
import { residents } from '../../stand-in/residents.ts';
import { stories } from '../../stand-in/story.ts';
import { RoomEvents, SocialBonus } from './api.ts';
import { bossRules } from './boss/rules.stand-in.ts';
import { gridRules } from './grid/rules.stand-in.ts';
import { moleRules } from './mole/rules.stand-in.ts';
import type { TeamGameRules, TeamGameState } from './rules.stand-in.ts';

const games: Readonly<Record<string, TeamGameRules<any>>> = { GlimBoss: bossRules, GardenMole: moleRules, TeamGrid: gridRules };

/** A game of five at its start, or after so many steps. The player is one of them, or watches. */
export const plays =
  (type: string, steps = 0, isIn = true) =>
  (host: Host): void => {
    const rules = games[type]!;
    const chance = new Random(5);
    const own = Number(host.get(IGameSession).userId);
    const players = [...(isIn ? [own] : []), ...residents.slice(0, isIn ? 4 : 5).map(({ id }) => id)].map((id, slotId) => ({
      userId: String(id),
      userName: residents.find((one) => one.id === id)?.name ?? 'Ann',
      characterType: 1 + slotId,
      slotId,
      isReal: id === own,
    }));
    const users = players.map(({ userId, slotId, ...player }) => ({
      ...player,
      userId,
      positionType: 'SlotMachine',
      positionId: slotId,
      image: residents.find(({ id }) => String(id) === userId)?.avatar ?? residents[9]!.avatar,
      isCurrentUser: player.isReal,
      onFireLevel: 0,
    }));
    host.publish(RoomEvents.roomState, { users });
    const data: TeamGameState = rules.begin('story', players, chance);
    for (let step = 0; step < steps; step++) {
      data.roundId++;
      rules.next(data, players, {}, chance);
    }
    const playingUsers = Object.keys(data.team);
    host.publish(SocialBonus.step, { type, data: structuredClone(data), roundId: data.roundId, gameOver: data.gameOver, playingUsers });
  };

export default stories(
  { machine: 585, mustBePlayed: true },
  {
    'the boss': { opens: plays('GlimBoss', 4), sees: 'item_5' },
    'the mole': { opens: plays('GardenMole', 2), sees: 'btn_throw' },
    'red against blue': { opens: plays('TeamGrid', 3), sees: 'btn_cheer' },
    'an offer of the boss': { opens: plays('GlimBoss', 7), sees: 'item_24' },
  },
);
