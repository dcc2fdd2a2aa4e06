/*
 * Plays the server's side of the social rooms: it opens them, fills them with residents, answers
 * players' requests and runs the team game. Changes to a room's `state` go through `happens`,
 * which numbers them, and the same number goes out with the message. Rooms have no timer of their
 * own; they move on when `TimePassed` is raised for a player in the room or in its game. Spins and
 * residents fill the progress bar, a full bar leads through `trigger` to `beginGame`, `playOn`
 * repeats until the game is over, and `endGame` pays out and resets the room.
 */
import { type TeamGameState, teamGameOf, teamGameTypes, type TeamPlayer } from '../../../bonus/team/rules.stand-in.ts';
import type { Vector2D } from '../../../engine/nodes/values.ts';
import { newId } from '../../../runtime/base/bytes.ts';
import { clock } from '../../../runtime/clock.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { Random } from '../../../runtime/random.ts';
import { reader } from '../../../runtime/record.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun, TimePassed } from '../../../stand-in/events.ts';
import { type Group, groups } from '../../../stand-in/groups.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { machinesBetween } from '../../../stand-in/machines.ts';
import { personWith, playerWith, tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { residentWith } from '../../../stand-in/residents.ts';
import { hearsInRoom, RoomEntered, RoomLeft } from '../../../stand-in/rooms.ts';
import { type CellPosition, EMPTY, getCellContent, hall, isSameCell, seats } from './model/floor.ts';
import * as messages from './model/messages.ts';
import { Said, SOCIAL_LIFT } from './model/messages.ts';
import { cellOf, characterCount, type PositionDto, PositionTypeConverter } from './model/records.ts';
import { apply, emptyRoom, holderOf, positionsIn, type RoomNews, type RoomState } from './model/room.ts';
import { fountainFoot, placeIn } from './plan.ts';

interface Room {
  floor: number;
  machine: number;
  /**
   * Built with the same `apply` that the client uses, and replaced as a whole with each change.
   */
  state: RoomState;
  /** How far the people here have come on their way to the team game. */
  progress: number;
  /**
   * In milliseconds of the clock. It starts at 0, so the first tick is not held back.
   */
  lastTick: number;
  /** Begins then, with all who sit. */
  gameAt?: number | undefined;
  /**
   * `players` is fixed when the game begins and keeps those who leave. `choices` holds the answers
   * to the current round by user id, and `nextAt` is when the next round comes without waiting for
   * more of them.
   */
  game?: { type: string; players: TeamPlayer[]; data: TeamGameState; nextAt: number; choices: Record<string, number> } | undefined;
}
interface Guest {
  lastActive: number;
  isWarned: boolean;
}
type Floor = Group<Room, Guest>;

export const socialRooms = groups<Room, Guest>('social rooms', {
  holds: 30,
  // Made on joining, so a newcomer counts as active from that moment.
  member: () => ({ lastActive: clock.now(), isWarned: false }),
});
/**
 * Kept with the player and not with the room, so a chosen character is still there on the next
 * visit. It is 0 until one is chosen.
 */
export const characterOf = keeps('room character', () => ({ type: 0 }));

const residentsInRoom = 9;
const progressSize = 100;
/** A team game needs so many, and residents sit down until there are. */
const teamSize = 4;
const gameWaits = 9000;
/**
 * In milliseconds, while the next constant is in seconds because it is sent to the client as it
 * is. A silent player is warned after 180 s and put out after 210 s.
 */
const inactiveAfter = 180_000;
const kickOutTimeInSec = 30;

export const emojis = ['heart', 'laugh', 'clap', 'wow', 'luck', 'wave'];
const emojiPeriodMs = 3500;
const emojiUrl = (id: string) => `SocialLiftModule/emoji-${id}`;

const hallPosition = PositionTypeConverter.convertToString('HALL');
const seatPosition = PositionTypeConverter.convertToString('SLOT_MACHINE');
const chance = new Random();

const say = <P>(room: Floor, type: Parameters<typeof tell<P>>[1], payload: Parameters<typeof tell<P>>[2]): void =>
  socialRooms.tell(room, type, payload, { inRoom: true, confirm: false });

/** Something new is true in the room, from the next turn on. */
function happens(room: Floor, news: RoomNews): number {
  const turn = room.state.turn + 1;
  room.state = apply(room.state, { ...news, turn });
  // Callers put this number into their message, so that clients can tell old news from new.
  return turn;
}

/**
 * Does not look whether the place is free; callers have to. The old seat is cleared first, as its
 * sign can no longer be found once the move is applied.
 */
function moveTo(room: Floor, userId: string, position: PositionDto): void {
  clearSeat(room, userId);
  const turn = happens(room, { is: 'moved', userId, position });
  say(room, messages.PositionChanged, { userId, position, turn });
}
/** A machine is hot for as long as the winner sits there. */
function clearSeat(room: Floor, userId: string): void {
  const place = room.state.places[userId]?.position;
  // While a game is waiting or running the signs belong to it, and somebody who stands up must not
  // wipe them.
  if (place?.type === seatPosition && !room.gameAt && !room.game) showSign(room, place.id, 'NONE');
}
/**
 * Called before the person is taken out of the group, so the leaver hears of it too. Somebody in a
 * running game is marked, not removed, and is still paid at the end.
 */
function leaves(room: Floor, userId: string): void {
  clearSeat(room, userId);
  const turn = happens(room, { is: 'left', userId });
  say(room, messages.UserLeft, { userId, turn });
  for (const player of room.game?.players ?? []) if (player.userId === userId) player.hasLeft = true;
}
function introduce(room: Floor, id: number, characterType: number): void {
  const { name = '', avatar = '' } = personWith(id) ?? {};
  const userId = String(id);
  const turn = happens(room, { is: 'profile', userId, characterType, avatarUrl: avatar, userName: name });
  say(room, messages.ProfileChanged, { userId, characterType: String(characterType), avatarUrl: avatar, userName: name, turn });
}
function showSign(room: Floor, machine: number, indication: 'NONE' | 'JOIN' | 'HOT' | 'BONUS'): void {
  // A sign that is already shown causes no news and no message, so callers may set it freely. A
  // machine without an entry counts as `NONE`.
  if ((room.state.signs[machine]?.indication ?? 'NONE') === indication) return;
  const turn = happens(room, { is: 'sign', machine, indication });
  say(room, messages.MachineStateChanged, { id: machine, indication, turn });
}

const isFree = (room: Floor, position: PositionDto) => holderOf(room.state, position) === undefined;
const fountain = [-64, 64].map((aside) => ({ x: fountainFoot.x + aside, y: fountainFoot.y }));
/** Above 1, no name there lies on anything in these places. */
function clearance(cell: CellPosition, places: readonly Vector2D[]): number {
  const { x, y } = placeIn(cell);
  // The larger of the two scaled distances counts, and the nearest place decides. Something 150
  // aside and 65 below gives max(1.5, 0.5) = 1.5, which is clear; 50 aside and 65 below gives 0.5,
  // an overlap. With no places at all the result is Infinity, so each cell is clear.
  return Math.min(...places.map((other) => Math.max(Math.abs(other.x - x) / 100, Math.abs(other.y - y) / 130)));
}
/** Where nobody's name lies on somebody else, or as far from the others as it gets, and nobody is in the fountain. */
function freeCell(room: Floor, mover = ''): PositionDto | undefined {
  const positionOf = (cell: CellPosition) => ({ type: hallPosition, id: getCellContent(cell).id });
  const free = hall.filter((cell) => isFree(room, positionOf(cell)));
  const dry = free.filter((cell) => clearance(cell, fountain) > 1);
  // The mover's present place is left out, since they are about to give it up and it should not
  // rule out the cells around it.
  const others = positionsIn(room.state).flatMap(([userId, position]) => (userId === mover ? [] : placeIn(cellOf(position))));
  const clear = dry.filter((cell) => clearance(cell, others) > 1);
  const [roomiest] = dry.toSorted((a, b) => clearance(b, others) - clearance(a, others));
  // Falls back step by step: a random clear cell, then the dry one with the most room, then any
  // free one, even in the fountain. Undefined means that the hall is full.
  const cell = chance.pick(clear) ?? roomiest ?? chance.pick(free);
  return cell && positionOf(cell);
}
/**
 * Gives pairs of user id and position, in which the position's id is the seat.
 */
const sitting = (room: Floor) => positionsIn(room.state).filter(([, { type }]) => type === seatPosition);
const realPlayers = (room: Floor) => room.members.filter(({ id }) => !residentWith(id));

// --- coming and going ---

/** With so many people, whoever comes next gets another room. */
const crowded = 26;

/** Each machine has a floor of its own, in the order in which machines open. Players meet where most of them are. */
function roomFor(player: Player, { machineId, notOnFloor }: messages.RoomWanted): Floor {
  const open = machinesBetween(1, player.level);
  // A wish for a machine that is not open to the player is passed over, and all open ones come
  // into question.
  const wanted = machineId && open.includes(machineId) ? [machineId] : open;
  const known = socialRooms.all().filter((room) => wanted.includes(room.machine) && String(room.floor) !== notOnFloor);
  const [there] = known.filter(({ members }) => members.length < crowded).sort((a, b) => realPlayers(b).length - realPlayers(a).length);
  if (there) return there;
  // Avoids the floor the player does not want, unless no other machine is left to choose from.
  const others = wanted.filter((machine) => String(open.indexOf(machine) + 1) !== notOnFloor);
  const machine = chance.pick(others.length > 0 ? others : wanted) ?? 1;
  return openRoom(machine, open.indexOf(machine) + 1);
}

function openRoom(machine: number, floor: number): Floor {
  const room = socialRooms.open({ floor, machine, state: emptyRoom, progress: 0, lastTick: 0 }, [], newId());
  // Residents enter one after the other, so `freeCell` sees those already placed. Each is
  // introduced before being moved, which makes the profile known ahead of the position.
  for (const who of socialRooms.newcomers(residentsInRoom)) {
    socialRooms.join(room, who);
    // Derived from the id, so a resident looks the same in each room. With 6 characters, id 20
    // would get 1 + 2 = 3.
    introduce(room, who.id, 1 + (who.id % characterCount));
    const seat = { type: seatPosition, id: chance.next(seats.length) };
    const cell = freeCell(room);
    moveTo(room, String(who.id), chance.chance(0.3) && isFree(room, seat) ? seat : cell!);
  }
  return room;
}

/**
 * Serves both entry and a resumed connection, so it sends the whole room as it is now and not the
 * steps towards it; hence the `diff` of 0. People without a position are not listed.
 */
function tellRoom(player: Player, room: Floor): void {
  const { state, floor, machine, progress } = room;
  const people = positionsIn(state);
  const profileOf = (userId: string) => state.profiles[userId] ?? { characterType: 0, avatarUrl: '', userName: '' };
  tell(
    player,
    messages.RoomJoined,
    {
      userId: String(player.id),
      gameId: String(machine),
      users: people.map(([userId, position]) => ({
        profile: { userId, characterType: profileOf(userId).characterType },
        position,
        onFireLevel: state.fires[userId]?.level ?? 0,
      })),
      userProfiles: people.map(([userId]) => {
        const { avatarUrl, userName } = profileOf(userId);
        return { userId, avatarUrl, userName };
      }),
      roomNumber: String(floor),
      machineIndications: Object.entries(state.signs).map(([id, { indication }]) => ({ id: Number(id), indication })),
      userInactiveIntervalMillisecond: 20_000,
      bonusActive: room.game !== undefined,
      socialBonusType: room.game?.type ?? gameTypeOf(room),
      progressType: 'harbour',
      progress: {
        userId: String(player.id),
        userName: player.name,
        size: progressSize,
        currentProgress: progress,
        diff: 0,
        turn: state.turn,
      },
      loadingImageType: ['day', 'dusk', 'night'][floor % 3]!,
      emojiConfig: { AvailableEmojiAssetsId: emojis, DisplayPeriodMs: emojiPeriodMs },
      turn: state.turn,
    },
    { inRoom: true, confirm: false },
  );
}

const wantedOf = reader(messages.RoomWanted);
/**
 * Entering and leaving are raised for rooms of other features too. This looks at the feature
 * alone, and `wantedOf` reads the remaining fields.
 */
const isOurs = (matching: unknown): matching is messages.RoomWanted =>
  typeof matching === 'object' && matching !== null && (matching as messages.RoomWanted).feature === SOCIAL_LIFT;

hears(RoomEntered, (player, { matching }) => {
  if (!isOurs(matching)) return;
  const room = roomFor(player, wantedOf(matching));
  const userId = String(player.id);
  if (!socialRooms.join(room, player)) return;
  introduce(room, player.id, characterOf(player).type);
  const cell = freeCell(room);
  // Somebody who already has a place in the room keeps it. The full picture goes out last, so that
  // it contains the player's own profile and place.
  if (!room.state.places[userId]?.position && cell) moveTo(room, userId, cell);
  tellRoom(player, room);
});

function goAway(player: Player): void {
  const room = socialRooms.of(player);
  // A departure can be announced by the request and by `RoomLeft`; the second finds no room and
  // does nothing.
  if (!room) return;
  leaves(room, String(player.id));
  socialRooms.leave(room, player);
  // Residents alone do not keep a room open, but a running game does, so that its players can
  // still be paid. `endGame` closes the room in that case.
  if (realPlayers(room).length === 0 && !room.game) socialRooms.close(room);
}
hears(RoomLeft, (player, { matching }) => void (isOurs(matching) && goAway(player)));
hearsInRoom(Said.leaveRoom, messages.LeaveRoomRequest, goAway);

/** Runs for a player who is in a room, and counts as a sign of life. */
const inRoom =
  <A>(work: (player: Player, room: Floor, args: A) => void) =>
  (player: Player, args: A): void => {
    const room = socialRooms.of(player);
    if (!room) return;
    // The warning is withdrawn as well, so a later silence gets a new one before the player is put
    // out.
    Object.assign(socialRooms.memberOf(room, player)!, { lastActive: clock.now(), isWarned: false });
    work(player, room, args);
  };

// The work is empty because `inRoom` itself already renews the player's activity.
hearsInRoom(
  Said.active,
  {},
  inRoom(() => {}),
);
hearsInRoom(Said.roomState, {}, inRoom(tellRoom));
hearsInRoom(
  Said.changePosition,
  messages.ChangePositionRequest,
  inRoom((player, room, { position }) => {
    const userId = String(player.id);
    const holder = holderOf(room.state, position);
    // Nothing to do for a position that is no real cell, or for one the player already holds.
    if (isSameCell(cellOf(position), EMPTY) || holder === userId) return;
    // Goes to the asker alone, as nothing has changed for the others.
    if (holder) tell(player, messages.PositionOccupied, { position }, { inRoom: true, confirm: false });
    else moveTo(room, userId, position);
  }),
);
hearsInRoom(
  Said.changeCharacter,
  messages.ChangeCharacterRequest,
  inRoom((player, room, { characterType }) => {
    if (characterType < 1 || characterType > characterCount) return;
    characterOf(player).type = characterType;
    introduce(room, player.id, characterType);
  }),
);
// Ids outside the offered list are dropped, since the id becomes part of the address that
// everybody is sent.
hearsInRoom(
  Said.emoji,
  messages.EmojiRequest,
  inRoom((player, room, { assetId }) => void (emojis.includes(assetId) && showEmoji(room, String(player.id), assetId))),
);
const showEmoji = (room: Floor, userId: string, id: string) =>
  say(room, messages.EmojiShown, { UserId: userId, Url: emojiUrl(id), DisplayPeriodMs: emojiPeriodMs });

// --- what players do at their machines ---

function addProgress(room: Floor, userId: string, diff: number): void {
  // The bar stands still while a game is waiting or running.
  if (room.game || room.gameAt) return;
  // Twelve spins of 9 make 108, which is held at 100.
  room.progress = clamp(room.progress + diff, 0, progressSize);
  const userName = personWith(Number(userId))?.name ?? '';
  const progress = { userId, userName, size: progressSize, currentProgress: room.progress, diff };
  // The 0 merely fills the record's field; the real turn is given by `happens` and goes into the
  // message.
  const turn = happens(room, { is: 'progress', progress: { ...progress, turn: 0 } });
  say(room, messages.ProgressChanged, { ...progress, turn });
  // A full bar with fewer than four seated starts nothing. It stays at 100, and the next addition
  // tries again.
  if (room.progress === progressSize && sitting(room).length >= teamSize) trigger(room, userId);
}

function celebrate(room: Floor, userId: string, machine: number, type: string): void {
  say(room, messages.GreatWin, { userId, type });
  // Rises by one with each great win and stops at 3.
  const level = Math.min(3, (room.state.fires[userId]?.level ?? 0) + 1);
  const turn = happens(room, { is: 'fire', userId, level });
  say(room, messages.OnFire, { userId, level, turn });
  showSign(room, machine, 'HOT');
}

hears(Spun, (player, { kind, machine, bet, win }) => {
  const room = socialRooms.of(player);
  // Undefined for somebody who stands in the hall, whose spins then do not count for the room.
  const place = room && sitting(room).find(([userId]) => userId === String(player.id))?.[1];
  if (!place || room.machine !== machine) return;
  Object.assign(socialRooms.memberOf(room, player)!, { lastActive: clock.now(), isWarned: false });
  if (kind === 'spin') addProgress(room, String(player.id), 9);
  // Measured against the bet: with a bet of 20, a win of 200 is a `BIG_WIN` and one of 500 a
  // `MEGA_WIN`.
  if (win >= 10 * bet) celebrate(room, String(player.id), place.id, win >= 25 * bet ? 'MEGA_WIN' : 'BIG_WIN');
});

// --- the game that a team plays ---

const gameTypeOf = ({ floor }: Room): string => teamGameTypes()[floor % teamGameTypes().length] ?? '';

function trigger(room: Floor, userId: string): void {
  if (!gameTypeOf(room)) return;
  // Sets only the time. Who plays is decided when the game begins, so people may still sit down or
  // stand up during the wait.
  room.gameAt = clock.now() + gameWaits;
  for (const [, { id }] of sitting(room)) showSign(room, id, 'BONUS');
  say(room, messages.BonusTriggered, {
    UserId: userId,
    UserName: personWith(Number(userId))?.name ?? userId,
    UserInSlotIds: sitting(room).map(([id, position]) => ({ userId: id, slotId: position.id })),
    Waiting: gameWaits,
    BonusType: gameTypeOf(room),
  });
}

/** Begins the game at once, for stories and tests. */
export function beginTeamGame(player: Player, type?: string): void {
  // Goes past the progress bar, the wait and the team size; whoever sits is the team.
  const room = socialRooms.of(player);
  if (room) beginGame(room, type);
}

function beginGame(room: Floor, type = gameTypeOf(room)): void {
  const players = sitting(room).map(([userId, { id }]): TeamPlayer => {
    const { userName = '', characterType = 1 } = room.state.profiles[userId] ?? {};
    return { userId, userName, characterType, slotId: id, isReal: !residentWith(Number(userId)) };
  });
  // The type has to be registered through the rules module, or there is nothing here to begin
  // with.
  const rules = teamGameOf(type)!;
  const data: TeamGameState = rules.begin(newId(), players, chance);
  // Clearing this ends the waiting; `letTimePass` would otherwise begin a new game instead of
  // playing this one on.
  room.gameAt = undefined;
  room.game = { type, players, data, nextAt: clock.now() + rules.waits(data), choices: {} };
  say(room, messages.BonusStep, { type, data });
}

function playOn(room: Floor): void {
  const { game } = room;
  if (!game) return;
  const rules = teamGameOf(game.type)!;
  game.data.roundId++;
  rules.next(game.data, game.players, game.choices, chance);
  // Emptied after the rules have used them, so an answer counts for one round and does not slip
  // into the next.
  game.choices = {};
  game.nextAt = clock.now() + rules.waits(game.data);
  say(room, messages.BonusStep, { type: game.type, data: game.data });
  // The last step is told before the payout, so players see how it ended first.
  if (game.data.gameOver) endGame(room);
}

/** Everybody gets what they have won, also those who had to go. */
function endGame(room: Floor): void {
  const { type, players, data } = room.game!;
  for (const { userId, isReal, hasLeft = false } of players) {
    // Residents are skipped, as they have no purse to pay into.
    const player = isReal ? playerWith(Number(userId)) : undefined;
    if (!player) continue;
    // The rules give a multiple of the player's usual bet: 2.5 at a usual bet of 200 makes 500
    // coins.
    const coins = Math.round(teamGameOf(type)!.winOf(data, userId) * usualBet(player));
    if (coins > 0) grant(player, [item(SkuId.COINS, coins)]);
    // Told even when nothing was won, and also to those who have left, whom `hasLeft` marks.
    tell(player, messages.TeamWin, { uid: data.uid, coins, hasLeft });
  }
  // Has to come before `addProgress`, which does nothing while a game is set. The addition of 0
  // then tells everybody that the bar is back at the start.
  room.game = undefined;
  room.progress = 0;
  addProgress(room, players[0]?.userId ?? '', 0);
  for (const { id } of seats.map(getCellContent)) showSign(room, id, 'NONE');
  // The last real player may have gone during the game, when `goAway` left the room open.
  if (realPlayers(room).length === 0) socialRooms.close(room);
}

hearsInRoom(
  Said.bonusAction,
  messages.BonusActionRequest,
  inRoom((player, room, { uid, choice }) => {
    const { game } = room;
    const userId = String(player.id);
    // Answers to an earlier game carry another `uid`, and people who sat down after the beginning
    // are not in the team; both are ignored.
    if (!game || game.data.uid !== uid || !game.players.some((one) => one.userId === userId)) return;
    game.choices[userId] = choice;
    // If the rules were waiting for just this choice, the round goes on at once and not at
    // `nextAt`.
    if (teamGameOf(game.type)!.isAwaited?.(game.data, userId, choice)) playOn(room);
  }),
);

// --- residents ---

function letLive(room: Floor): void {
  const isBusy = room.game !== undefined || room.gameAt !== undefined;
  // Counted once for the whole loop, so residents who move during this tick do not change what the
  // others decide.
  const seated = sitting(room);
  const hasRealAtMachine = seated.some(([userId]) => !residentWith(Number(userId)));
  for (const { id } of room.members) {
    if (!residentWith(id)) continue;
    const userId = String(id);
    const place = seated.find(([one]) => one === userId)?.[1];
    // One draw decides the whole deed. Seated: below 0.05 a win, below 0.1 standing up if more
    // than four sit, above 0.5 progress if a real player sits too. Standing: below 0.32 a walk,
    // below 0.42 an emoji, then sitting down up to 0.75 or 0.5, depending on whether a real player
    // is seated.
    const deed = chance.nextDouble();
    if (place) {
      if (deed < 0.05) celebrate(room, userId, place.id, chance.chance(0.3) ? 'MEGA_WIN' : 'BIG_WIN');
      else if (deed < 0.1 && !isBusy && seated.length > teamSize) moveTo(room, userId, freeCell(room, userId)!);
      else if (hasRealAtMachine && deed > 0.5) addProgress(room, userId, 3);
    } else if (deed < 0.32) {
      const cell = freeCell(room, userId);
      if (cell) moveTo(room, userId, cell);
    } else if (deed < 0.42) showEmoji(room, userId, chance.pick(emojis)!);
    else if (!isBusy && seated.length < (hasRealAtMachine ? 6 : 3) && deed < (hasRealAtMachine ? 0.75 : 0.5)) {
      // Worked out afresh for each resident, so two of them cannot pick the same seat in one tick.
      const free = seats.map((cell) => ({ type: seatPosition, id: getCellContent(cell).id })).filter((seat) => isFree(room, seat));
      // One seat beside the others stays free for whoever comes.
      if (free.length > 2) moveTo(room, userId, chance.pick(free)!);
    }
  }
}

function warnSleepers(room: Floor): void {
  // `realPlayers` returns a new array, so people can be taken out of the room within the loop
  // without anybody being skipped.
  for (const guest of realPlayers(room)) {
    const idle = clock.now() - guest.lastActive;
    const userId = String(guest.id);
    // Checked first, so that after a long gap without ticks a sleeper is put out directly, warned
    // or not.
    if (idle > inactiveAfter + kickOutTimeInSec * 1000) {
      leaves(room, userId);
      socialRooms.leave(room, guest);
    } else if (idle > inactiveAfter && !guest.isWarned) {
      guest.isWarned = true;
      tell(guest, messages.UserInactive, { userId, kickOutTimeInSec }, { inRoom: true, confirm: false });
    }
  }
}

function letTimePass(room: Floor): void {
  const now = clock.now();
  if (now - room.lastTick < 2000) return; // another player of the room has let it live just now
  room.lastTick = now;
  // Sleepers go before a team is formed, and residents who sit down in this tick can still be part
  // of it. At most one step of the game follows, even if much time has passed.
  warnSleepers(room);
  letLive(room);
  if (room.gameAt && room.gameAt <= now) beginGame(room);
  else if (room.game && room.game.nextAt <= now) playOn(room);
}
hears(TimePassed, (player) => {
  const own = socialRooms.of(player);
  // The player's own room comes first and is left out of the loop below.
  if (own) letTimePass(own);
  // Residents finish a game also when its last real player has gone, who gets their part then.
  for (const room of socialRooms.all())
    if (room.id !== own?.id && room.game?.players.some(({ userId }) => userId === String(player.id))) letTimePass(room);
});
