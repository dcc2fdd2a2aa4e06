import { anything, flag, int, list, num, type Of, oneOf, reader, text } from '../../../runtime/record.ts';
import type { SocialLiftSittingUserDto } from '../api.ts';

/** What a seat's reel stops on: a melon hits the mole, a pumpkin stuns it, and a tomato is what the mole throws back. */
export const itemTypes = ['NONE', 'WATERMELON', 'PUMPKIN', 'TOMATO'] as const;
export type ItemType = (typeof itemTypes)[number];

const PlayerRecord = {
  health: int,
  /** What this step has taken. */
  healthDiff: int,
  itemType: oneOf(...itemTypes),
  slotId: int,
  multiplier: num,
  multiplierDiff: num,
  /** Empty for a seat that the game fills. */
  userId: text,
};
export type PlayerRecord = Of<typeof PlayerRecord>;

export const MoleState = reader({
  uid: text,
  roundId: int,
  level: int,
  startLevel: flag,
  endLevel: flag,
  gameOver: flag,
  /** `ALIVE` or `ESCAPED`; any other says how it has lost. */
  moleState: text,
  players: list(PlayerRecord),
  /** For catching it in each level, and for one that runs away. */
  moleMultipliers: list(num),
  moleRunawayMultipliers: list(num),
  /** The server says that the player is new here. */
  showTutorial: flag,
  team: anything,
});
export type MoleState = ReturnType<typeof MoleState>;
export type MoleData = Omit<MoleState, 'players'> & { readonly players: readonly MolePlayerModel[] };

export function molePlayer(record: PlayerRecord, profile?: SocialLiftSittingUserDto) {
  const { health, healthDiff, itemType, slotId, multiplier, multiplierDiff, userId } = record;
  const isActive = health + healthDiff > 0;
  return {
    health,
    healthFrom: health + healthDiff,
    isActive,
    itemType,
    slotId,
    multiplier,
    multiplierDiff,
    /** Without what the melon itself brings before the player's eyes. */
    multiplierByLevel: multiplierDiff - (itemType === 'WATERMELON' && isActive ? 1 : 0),
    multiplierFrom: multiplier - multiplierDiff,
    isReal: userId !== '',
    userId,
    imageUrl: profile?.image,
    characterType: profile ? profile.characterType - 1 : 0,
  };
}
export type MolePlayerModel = ReturnType<typeof molePlayer>;
