import { standIn } from '../../../stand-in/stand-in.ts';
import { SocialStreakServer } from './server.ts';
import { poke, sendGift, stateFor } from './streak.stand-in.ts';

export const socialStreakStandIn = standIn(SocialStreakServer, {
  state: stateFor,
  sendGift: (player, { streakId }) => (sendGift(player, streakId), {}),
  poke: (player, { streakId }) => (poke(player, streakId), {}),
});
