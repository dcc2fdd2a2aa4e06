/*
 * Passes what happens in the room on as host events: who sits at a slot machine, the steps of a
 * team game, expected bonuses and board messages. `notify` listens to the service's signals, and
 * on each change among the people it works out the list of sitting users anew and publishes it if
 * its JSON differs from the last one. In the other direction it hands `playBonus` events to the
 * service.
 */
import { RoomEvents, SocialBonus, type SocialLiftSittingUserDto } from '../../../bonus/team/api.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { anything, flag, int, reader, text } from '../../../runtime/record.ts';
import { SocialLift } from './api.ts';
import { getCellContent } from './model/floor.ts';
import * as messages from './model/messages.ts';
import { PositionTypeConverter, type SocialBonusGameModel } from './model/records.ts';
import type { SocialLiftRoomModel } from './model/room.ts';
import type { SocialLiftService } from './service.ts';

const log = logger('SocialLiftNotifierController', Category.FEATURE);

const GameState = reader({ uid: text, roundId: int, gameOver: flag, team: anything });

/** Hands each step of a team game to whoever plays it. Its round 0 is the start. */
function onPlayBonusGame(host: Host, { type, data }: SocialBonusGameModel): void {
  log.info(`Play bonus game step: ${JSON.stringify(data)}`);
  const { uid, roundId, gameOver, team } = GameState(data, type);
  // Round 0 gives two events from the same data, the start first and then the step.
  if (roundId === 0) host.publish(SocialBonus.start, { type, socialBonusId: uid });
  // Of `team` only the keys matter; without a team the list is empty.
  host.publish(SocialBonus.step, { type, data, roundId, gameOver, playingUsers: Object.keys(team ?? {}) });
}

const sittingUsers = (room: SocialLiftRoomModel): SocialLiftSittingUserDto[] =>
  [...room.users.values()].flatMap((user) => {
    const { contentType, id } = getCellContent(user.position);
    // An empty array makes `flatMap` drop the person, so those who stand on the floor are left
    // out.
    if (contentType !== 'SLOT_MACHINE') return [];
    return {
      positionType: PositionTypeConverter.convertToString('SLOT_MACHINE'),
      positionId: id,
      userId: user.userId,
      image: user.avatarUrl,
      userName: user.userName,
      characterType: user.characterType,
      isCurrentUser: user.isOwnCharacter,
      onFireLevel: user.onFireLevel,
    };
  });

/** Tells the rest of the game what happens in the room, also while the player plays one of its machines. */
export function notify(host: Host, room: SocialLiftService): void {
  let told = '';
  const prepareAndSendSittingUsers = () => {
    const users = sittingUsers(room.roomModel);
    // The old `told` is read before the assignment in the brackets runs, so old and new text are
    // compared and the new one is kept in one go. An empty list gives '[]', which differs from the
    // initial '', so the first call publishes even if nobody sits.
    if (told === (told = JSON.stringify(users))) return;
    host.publish(RoomEvents.roomState, { users });
  };
  const changes = [room.userPositionHasChanged, room.userLeft, room.userProfileUpdated, room.onFireLevelHasChanged] as const;
  for (const change of changes) host.on<unknown>(change, prepareAndSendSittingUsers);
  prepareAndSendSittingUsers();
  const session = host.get(Session);
  // Leaves listeners with an empty list instead of people from a room that is gone, unless the
  // session has ended too.
  host.own(() => session.ended || session.publish(RoomEvents.roomState, { users: [] }));
  host.on(room.bonusPlayed, (step) => {
    // Goes past the check against `told`, so an unchanged list is sent as well, and before the
    // step that refers to it.
    host.publish(RoomEvents.roomState, { users: sittingUsers(room.roomModel) }); // team games may have started to listen after the room did
    onPlayBonusGame(host, step);
  });
  host.on(room.bonusTriggered, ({ bonusType: type }) => host.publish(RoomEvents.bonusExpected, { type }));
  // A bonus that was already running gives no signal any more, so it is announced here once.
  if (room.runningBonus) host.publish(RoomEvents.bonusExpected, { type: room.runningBonus });
  host.on(RoomEvents.playBonus, (action) => room.playBonus(action));
  const { BoardState, BoardPinMoved, MachineBoardStateDto, BoardPinMovedDto } = messages;
  room.gateway.subscribe(host, BoardState.type, MachineBoardStateDto, (board) => host.publish(SocialLift.boardState, board));
  room.gateway.subscribe(host, BoardPinMoved.type, BoardPinMovedDto, (move) => host.publish(SocialLift.boardPinMoved, move));
}
