import { flag, int, list, maybe, must, num, type Of, reader, text, anything } from '../../../runtime/record.ts';
import type { SocialLiftSittingUserDto } from '../api.ts';

/** Items from here on are decisions, and those below are vaults. */
export const firstDecision = 24;
export const decisions = { ACCEPT: 24, DECLINE: 25, KEEP: 26, TRADE: 27, SURPRISE: 28 } as const;
export const lastLevel = 6;

const MultiplierInfo = { id: int, value: num, opened: flag };
const Booster = { type: text, vaultId: int };
const SelectedItem = { id: int, userId: text, multiplierId: int, level: int };
const PlayerRecord = {
  multiplier: num,
  userId: must(text),
  /** Picks next, or now. */
  next: flag,
  current: flag,
  characterId: maybe(int),
  userName: maybe(text),
  slotId: int,
  finishedGame: flag,
  offered: flag,
  itemInfo: maybe({ id: int }),
  /** The level whose offer they have taken; 0 for none. */
  offeredLevelId: int,
  /** Of the second generation. */
  currentGambleItem: maybe(int),
};
export type PlayerRecord = Of<typeof PlayerRecord>;

export const GlimBossGameStateDto = reader({
  uid: text,
  roundId: int,
  level: int,
  levelStarted: flag,
  picksLeft: int,
  /** The vault that the team has kept closed for itself. */
  firstPickedId: int,
  offerRound: flag,
  offer: num,
  offerHistory: list(num),
  keepMultiplier: num,
  tradeMultiplier: num,
  multiplierInfos: list(MultiplierInfo),
  modifiedMultiplierInfos: list(MultiplierInfo),
  boosters: list(Booster),
  boosterApplied: maybe(Booster),
  selectedItems: list(SelectedItem),
  players: list(PlayerRecord),
  team: anything,
  eventTs: num,
  timerStartedTs: num,
  wait: num,
  autoClick: flag,
  gameOver: flag,
});
export type GlimBossState = ReturnType<typeof GlimBossGameStateDto>;

/** `sitting`: what the room knows of them, while they are there. */
export function glimBossPlayer(player: PlayerRecord, sitting?: SocialLiftSittingUserDto, selectedVault = -1) {
  const selectedItem = player.itemInfo?.id ?? -1;
  return {
    multiplier: Math.trunc(player.multiplier),
    userId: player.userId,
    isNextPicker: player.next,
    isCurrentPicker: player.current,
    characterType: player.characterId === undefined ? 0 : player.characterId - 1,
    userName: player.userName ?? '',
    slotId: player.slotId,
    selectedVault,
    isActive: !player.finishedGame,
    isOfferedForLevel: player.offered,
    selectedItem,
    isOfferNotTaken: player.offeredLevelId === 0,
    imageUrl: sitting?.image ?? '',
    hasMadeDecision: selectedItem >= firstDecision,
  };
}
export type GlimBossPlayer = ReturnType<typeof glimBossPlayer>;

export const glimBoss2Player = (player: PlayerRecord, sitting?: SocialLiftSittingUserDto) => ({
  userId: player.userId,
  isNextPicker: player.next,
  isCurrentPicker: player.current,
  characterType: player.characterId ? player.characterId - 1 : 0,
  userName: player.userName ?? '',
  slotId: player.slotId,
  multiplier: player.multiplier,
  isActive: !player.finishedGame,
  imageUrl: sitting?.image ?? '',
  finishedGame: player.finishedGame,
  current: player.current,
  currentGambleItem: player.currentGambleItem,
});

/** What a step means to the player who sees it. `playerOf` knows multipliers as this generation of the game pays them. */
export function viewOf(
  state: GlimBossState,
  ownId: string,
  users: ReadonlyMap<string, SocialLiftSittingUserDto>,
  playerOf: (player: PlayerRecord) => Pick<GlimBossPlayer, 'multiplier'> = glimBossPlayer,
) {
  const vaultOf = (userId: string) =>
    state.selectedItems.findLast((item) => item.userId === userId && item.id < firstDecision && item.level === state.level)?.id;
  const players = state.players.map((player) => ({
    ...glimBossPlayer(player, users.get(player.userId), vaultOf(player.userId)),
    multiplier: playerOf(player).multiplier,
  }));
  const currentPlayer = players.find(({ userId }) => userId === ownId);
  const isActive = currentPlayer?.isActive ?? false;
  const isDeciding = state.level === lastLevel && state.picksLeft === 0 && !state.offerRound;
  return {
    isPicksEmpty: state.picksLeft === 0,
    isAutoPick: state.autoClick,
    isCurrentPlayerPicker: currentPlayer?.isCurrentPicker ?? false,
    isCurrentPlayerNextPicker: currentPlayer?.isNextPicker ?? false,
    isCurrentPlayerActive: isActive,
    isCurrentPlayerOfferRound: isActive && state.offerRound,
    isCurrentPlayerTradeRound: isActive && isDeciding,
    isStartOfferChoosingRound: state.offerRound,
    isLevelStarted: state.levelStarted,
    isLastRoundForLevel: state.picksLeft === 0,
    currentPlayer,
    ownMultiplier: state.players.find(({ userId }) => userId === ownId)?.multiplier,
    currentPicker: players.find((one) => one.isCurrentPicker),
    nextPicker: players.find((one) => one.isNextPicker),
    players,
    vaults: state.selectedItems.filter(({ id }) => id < firstDecision),
    boosters: state.boosters,
    offer: state.offer,
    offerHistory: state.offerHistory,
    keepMultiplier: state.keepMultiplier,
    tradeMultiplier: state.tradeMultiplier,
    picksLeft: state.picksLeft,
    level: state.level,
    gameOver: state.gameOver,
  };
}
export type GlimBossView = ReturnType<typeof viewOf>;
