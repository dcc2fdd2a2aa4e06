import type { LeaguePointsMessageModel } from '../clans/api.ts';

/** Points that come with a reward, and all that follow, are shown once the player has looked into their clan again. */
const heldSourceType = 'reward';

interface HeardPoints {
  /** The message that is held back. */
  readonly held?: LeaguePointsMessageModel | undefined;
  /** What the player has now, where that may be shown. */
  readonly points?: number;
}

/** While a message is held, only one that tells of more takes its place, and nothing is shown. */
export function hearPoints(held: LeaguePointsMessageModel | undefined, message: LeaguePointsMessageModel): HeardPoints {
  if (!message.sourceType) return { held };
  if (held) return { held: message.userBalance > held.userBalance ? message : held };
  return message.sourceType === heldSourceType ? { held: message } : { points: message.userBalance };
}
