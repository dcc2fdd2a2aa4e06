/*
 * Keeps the client's picture of one room in step with the server and sends the player's wishes the
 * other way. Incoming messages are read into records, turned into news with a turn number, folded
 * into `roomModel.state` by `#apply` and then announced through a signal, so a listener that reads
 * the model finds the change already there. The player's own requests leave the model untouched; a
 * move shows once the server's message about it comes back. The first join message fills in the
 * room, and a later one, after a lost connection, is compared with what was known before.
 */
import { RqxService } from '../../../net/gateway/service.ts';
import { IGameSession } from '../../../net/session.ts';
import { newId } from '../../../runtime/base/bytes.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Life } from '../../../runtime/life.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Random } from '../../../runtime/random.ts';
import { anything, int, reader } from '../../../runtime/record.ts';
import { Signal } from '../../../runtime/signal.ts';
import { Profile } from '../profile/api.ts';
import { type CellPosition, getCellContent } from './model/floor.ts';
import * as messages from './model/messages.ts';
import { type RoomWanted, Said, SOCIAL_LIFT } from './model/messages.ts';
import {
  buildEmojiConfig,
  type EmojiConfig,
  machineIndicationOf,
  PositionDto,
  PositionOccupiedModel,
  PositionTypeConverter,
  RoomJoinModel,
  RoomProfile,
  RoomProgressModel,
  SocialBonusGameModel,
  SocialBonusTriggerModel,
  type SocialLiftEmojiDto,
  UserInactiveModel,
  UserLevelNotice,
  UserTypeNotice,
} from './model/records.ts';
import { apply, type CharacterModel, nobody, type RoomNews, SocialLiftRoomModel } from './model/room.ts';

const log = logger('SocialLiftRoomService', Category.FEATURE);

/** Why the player goes: to another floor, or home. */
export const LeaveReason = { CHANGE_FLOOR: 'change_floor', LEAVE: 'leave' } as const;
export type LeaveReason = (typeof LeaveReason)[keyof typeof LeaveReason];

/**
 * One movement of the progress bar. The start is worked out from the message: a `currentProgress`
 * of 45 with a `diff` of 9 gives a `previousValue` of 36.
 */
export interface ProgressStep {
  readonly size: number;
  readonly previousValue: number;
  readonly currentProgress: number;
}

/** A stay in one room: what the server has told of it, and what the player does there. It ends with its host. */
export class SocialLiftService {
  /**
   * Fires for the first join alone. A later join is told through the signals for leavers,
   * positions and machine signs.
   */
  readonly userJoinAccepted = new Signal();
  readonly userPositionHasChanged = new Signal<CharacterModel>();
  /**
   * Carries just the user's id; the profile itself is to be read from the model, which is updated
   * first.
   */
  readonly userProfileUpdated = new Signal<string>();
  /** Somebody else stands where the player wants to go. */
  readonly userPositionIsOccupied = new Signal<CellPosition>();
  /** An empty model for somebody who was not there. */
  readonly userLeft = new Signal<CharacterModel>();
  /** The server has removed the player, who has not asked for it. */
  readonly wasPutOut = new Signal();
  readonly machineIndicationHasChanged = new Signal<number>();
  readonly roomProgressHasChanged = new Signal<ProgressStep>();

  readonly bigMegaWinOccurred = new Signal<{ readonly userId: string; readonly type: string }>();
  readonly onFireLevelHasChanged = new Signal<string>();
  readonly emojiShown = new Signal<SocialLiftEmojiDto>();
  /** Somebody has done nothing for long, and will be put out. */
  readonly userIsInactive = new Signal<UserInactiveModel>();
  readonly bonusTriggered = new Signal<SocialBonusTriggerModel>();
  readonly bonusPlayed = new Signal<SocialBonusGameModel>();

  /**
   * The first join puts another instance here, so a reference taken earlier goes stale. Its
   * `state` is replaced as a whole by news, not changed in place.
   */
  roomModel: SocialLiftRoomModel;
  emojis: EmojiConfig | null = null;
  isJoined = false;
  /** The team game that was running when the player came, until they see its next step. */
  runningBonus = '';
  /**
   * Tells the player's own departure from being put out. It stays set once `leaveRoom` has been
   * called, as the service lives for one stay.
   */
  #isLeaving = false;
  readonly gateway: RqxService;
  readonly #ownId: string;

  /**
   * Messages can come before the join does, so a provisional model stands ready and the
   * subscriptions are made here, ahead of `connect`.
   */
  constructor(private readonly host: Host) {
    this.#ownId = host.get(IGameSession).userId;
    this.roomModel = new SocialLiftRoomModel(this.#ownId, new Random());
    this.gateway = new RqxService(host);
    this.#listen();
    // What was said while the connection was gone is lost, so the server tells all of it anew.
    host.on(this.gateway.connectionResumed, () => this.gateway.send(Said.roomState, {}));
  }

  connect(wanted: Omit<RoomWanted, 'feature' | 'visit'>): Promise<string> {
    return this.gateway.connect({ feature: SOCIAL_LIFT, ...wanted, visit: newId() });
  }

  /**
   * Looked up anew at each read, because the model and its state are both replaced while news
   * comes in.
   */
  get own(): CharacterModel | undefined {
    return this.roomModel.userWith(this.#ownId);
  }

  /**
   * Asks for the profile and not for the place: a profile may arrive before the room itself.
   */
  get knowsOwnProfile(): boolean {
    return this.roomModel.state.profiles[this.#ownId] !== undefined;
  }

  /** Asks the server, which tells everybody if it agrees. */
  async changeCurrentUserPosition(target: CellPosition, asker: Life = this.host): Promise<void> {
    // Without a connection the wish is dropped with a warning; it is not kept for later.
    if (this.gateway.state !== 'CONNECTED') return log.warn('rqxService is null');
    // Messages name a place by type and id, so the grid cell has to be translated first.
    const { contentType, id } = getCellContent(target);
    const position = { id, type: PositionTypeConverter.convertToString(contentType) };
    // The end of this wait does not mean that the place was won. Agreement comes as
    // `PositionChanged`, a refusal as `PositionOccupied`.
    await this.gateway.send(Said.changePosition, { userId: this.#ownId, position }, asker);
  }
  changeCharacter = (characterType: number): Promise<boolean> => this.gateway.send(Said.changeCharacter, { characterType });
  showEmoji = (assetId: string): Promise<boolean> => this.gateway.send(Said.emoji, { assetId });
  tellActivity = (): Promise<boolean> => this.gateway.send(Said.active, {});
  playBonus = (action: { readonly uid: string; readonly choice: number; readonly request?: object }): Promise<boolean> =>
    this.gateway.send(Said.bonusAction, action);
  /**
   * The flag is set before sending, since the server's `UserLeft` may arrive while the request is
   * still under way and would otherwise raise `wasPutOut`.
   */
  leaveRoom(asker: Life, reason: LeaveReason): Promise<boolean> {
    this.#isLeaving = true;
    return this.gateway.send(Said.leaveRoom, { reason }, asker);
  }
  disconnect = (): Promise<void> => this.gateway.disconnect();

  /** `change` runs in the next turn of the event loop, when the gateway has handed out the message. */
  #hear(type: string, change: (payload: any) => unknown): void {
    this.gateway.subscribe(this.host, type, anything, async (payload) => {
      await this.host.delay(0);
      await change(payload);
    });
  }
  /** False for old news. Servers that don't count their messages tell them in order. */
  #apply(news: RoomNews, turn: number | undefined): boolean {
    const before = this.roomModel.state;
    // A turn that is missing, zero or not a number becomes the one after the present turn: at turn
    // 41 such a message counts as 42 and is taken as new.
    this.roomModel.state = apply(before, { ...news, turn: Number(turn) || before.turn + 1 });
    // Old news gives back the very same state object, so comparing identity is enough.
    return this.roomModel.state !== before;
  }

  /**
   * The handlers share a pattern: read the payload, stop if the reader returned its shared `empty`
   * record, apply the news, and emit if it was new. `empty` is recognised by identity, so it must
   * not be copied on the way.
   */
  #listen(): void {
    const { PositionChanged, ProfileChanged, UserLeft } = messages;
    this.#hear(messages.RoomJoined.type, (dto) => this.#join(RoomJoinModel(dto)));
    this.#hear(PositionChanged.type, (dto) => {
      if (!dto?.userId || !dto.position) return;
      const isNews = this.#apply({ is: 'moved', userId: String(dto.userId), position: reader(PositionDto)(dto.position) }, dto.turn);
      if (isNews) this.userPositionHasChanged.emit(this.roomModel.userWith(String(dto.userId))!);
    });
    // Subscribed directly and not through `#hear`: the handler has to look up the leaver before
    // the one-turn wait, and makes that wait itself.
    this.gateway.subscribe(this.host, UserLeft.type, anything, (dto) => this.#onUserLeftRoom(dto));
    this.#hear(ProfileChanged.type, (dto) => this.#onUserProfileUpdated(dto));
    this.#hear(messages.PositionOccupied.type, (dto) => {
      const occupied = PositionOccupiedModel(dto);
      if (occupied !== PositionOccupiedModel.empty) this.userPositionIsOccupied.emit(occupied.position);
    });
    this.#hear(messages.MachineStateChanged.type, (dto) => {
      if (!dto) return;
      const machine = int(dto.id);
      const isNews = this.#apply({ is: 'sign', machine, indication: machineIndicationOf(String(dto.indication)) }, dto.turn);
      if (isNews) this.machineIndicationHasChanged.emit(machine);
    });
    this.#hear(messages.ProgressChanged.type, (dto) => {
      const progress = RoomProgressModel(dto);
      if (progress === RoomProgressModel.empty) return;
      const { size, currentProgress, diff, turn } = progress;
      if (this.#apply({ is: 'progress', progress }, turn))
        this.roomProgressHasChanged.emit({ size, previousValue: currentProgress - diff, currentProgress });
    });
    // Warnings, wins, emojis and bonus messages leave nothing in the room's state, so they go out
    // without `#apply` and without a look at their turn.
    this.#hear(messages.UserInactive.type, (dto) => {
      const inactive = UserInactiveModel(dto);
      if (inactive !== UserInactiveModel.empty) this.userIsInactive.emit(inactive);
    });
    this.#hear(messages.GreatWin.type, (dto) => {
      const win = UserTypeNotice(dto);
      if (win !== UserTypeNotice.empty) this.bigMegaWinOccurred.emit(win);
    });
    this.#hear(messages.OnFire.type, (dto) => {
      const { userId, level } = UserLevelNotice(dto);
      if (userId && this.#apply({ is: 'fire', userId, level }, dto.turn)) this.onFireLevelHasChanged.emit(userId);
    });
    // The default of 0 comes before the spread, so a period in the message overrides it.
    this.#hear(messages.EmojiShown.type, (dto) => dto?.UserId && dto.Url && this.emojiShown.emit({ DisplayPeriodMs: 0, ...dto }));
    this.#hear(messages.BonusTriggered.type, (dto) => {
      const trigger = SocialBonusTriggerModel(dto);
      if (trigger !== SocialBonusTriggerModel.empty) this.bonusTriggered.emit(trigger);
    });
    this.#hear(messages.BonusStep.type, (dto) => {
      const step = SocialBonusGameModel(dto);
      if (step === SocialBonusGameModel.empty) return;
      // Cleared before the signal, so that listeners no longer see the game as one that they have
      // yet to catch up with.
      this.runningBonus = '';
      this.bonusPlayed.emit(step);
    });
  }

  /** Also after a lost connection: everybody then stands where the server says. */
  #join(join: RoomJoinModel): void {
    if (join === RoomJoinModel.empty) return;
    const isFirst = !this.isJoined;
    const { roomNumber, gameId, progressType, loadingImageType, userInactiveIntervalMillisecond } = join;
    // Room number, game and images are taken from the first join; a rejoin keeps the same model
    // instance.
    if (isFirst) {
      const { state } = this.roomModel; // somebody's profile may have come before the room
      this.roomModel = new SocialLiftRoomModel(
        join.userId,
        new Random(),
        roomNumber,
        Number(gameId),
        progressType,
        loadingImageType,
        userInactiveIntervalMillisecond,
      );
      // The turn comes along with the state, so what the join says is still measured against news
      // heard earlier.
      this.roomModel.state = state;
    }
    // Taken before the new list is saved, because leavers are announced further down with the
    // character they had.
    const before = this.roomModel.users;
    this.saveExistUsers(join);
    for (const { id, indication } of join.machineIndications)
      this.#apply({ is: 'sign', machine: id, indication: machineIndicationOf(indication) }, join.turn);
    if (join.progress) {
      const progress = RoomProgressModel(join.progress);
      if (progress !== RoomProgressModel.empty) this.#apply({ is: 'progress', progress }, progress.turn);
    }
    this.emojis = join.emojiConfig ? buildEmojiConfig(join.emojiConfig) : null;
    this.isJoined = true;
    // The server may name a type while no game is running, so `bonusActive` decides.
    this.runningBonus = join.bonusActive ? join.socialBonusType : '';
    if (isFirst) return this.userJoinAccepted.emit();

    // Nobody was there to hear who left during the gap, so it is inferred: with A, B and C known
    // and a join that lists A and C, B has left. If the model holds newer news of B, the `left` is
    // dropped and no signal goes out.
    for (const user of before.values()) {
      if (join.users.some(({ profile }) => profile.userId === user.userId)) continue;
      if (this.#apply({ is: 'left', userId: user.userId }, join.turn)) this.userLeft.emit(user);
    }
    for (const user of this.roomModel.users.values()) this.userPositionHasChanged.emit(user);
    // Announces machines 0 to 7 again, also those the join does not mention, since a sign may have
    // changed meanwhile.
    for (let machine = 0; machine < 8; machine++) this.machineIndicationHasChanged.emit(machine);
  }

  /** The first profile of somebody has their picture. */
  saveExistUsers({ users, userProfiles, turn }: Pick<RoomJoinModel, 'users' | 'userProfiles' | 'turn'>): void {
    for (const { profile, position, onFireLevel } of users) {
      const { userId, characterType } = profile;
      // Names and pictures come in a list apart from the users; somebody without an entry there
      // gets empty texts.
      const { avatarUrl = '', userName = '' } = userProfiles.find((one) => one.userId === userId) ?? {};
      this.#apply({ is: 'profile', userId, characterType, avatarUrl, userName }, turn);
      this.#apply({ is: 'fire', userId, level: onFireLevel }, turn);
      this.#apply({ is: 'moved', userId, position }, turn);
    }
  }

  async #onUserLeftRoom(dto: any): Promise<void> {
    if (typeof dto !== 'object' || dto === null) return;
    if (!dto.userId) return log.error('OnUserLeftRoom userId.IsNullOrEmpty() is true.');
    const userId = String(dto.userId);
    // Looked up before the wait and before `left` is applied, while the model can still give the
    // character that the signal carries.
    const user = this.roomModel.userWith(userId) ?? nobody;
    await this.host.delay(0);
    const isNews = this.#apply({ is: 'left', userId }, dto.turn);
    // Old news about somebody known ends here. For somebody unknown the signal goes out all the
    // same, with `nobody`.
    if (!isNews && user !== nobody) return; // they have come back since
    this.userLeft.emit(user);
    log.info(`OnUserLeftRoom. UserId ${userId} left the room.`);
    if (userId === this.#ownId && !this.#isLeaving) this.wasPutOut.emit();
  }

  async #onUserProfileUpdated(dto: any): Promise<void> {
    if (typeof dto !== 'object' || dto === null) return log.error('OnUserProfileGot dto is null');
    const profile = RoomProfile(dto);
    if (profile === RoomProfile.empty) return log.error('OnUserProfileGot model is Empty');
    // The avatar is asked for only if the message has none. Other messages can be handled during
    // that wait.
    const avatarUrl = profile.avatarUrl || (await this.#getUserAvatarUrl(profile));
    const { userId, characterType, userName, turn } = profile;
    // Applied with the turn of its own message, so a profile that was delayed by the avatar lookup
    // does not replace a newer one.
    this.#apply({ is: 'profile', userId, characterType, userName, avatarUrl }, turn);
    this.userProfileUpdated.emit(userId);
    log.info(`OnUserProfileUpdated UserId = ${userId}`);
  }
  async #getUserAvatarUrl({ userId, iconIdx, socialPhotoUrl }: RoomProfile): Promise<string> {
    const known = await this.host.ask(Profile.getUserAvatar, { userId, iconIdx, socialPhotoUrl });
    return known.avatarUrl ?? '';
  }
}
