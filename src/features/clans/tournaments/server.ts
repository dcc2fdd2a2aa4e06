import { int, list, maybe, must, num, type Of, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const Participant = {
  clanId: must(text),
  clanName: text,
  clanInfoLogo: { smallLogoUrl: text },
  points: num,
  /** From 1. */
  rank: int,
};
export type TournamentParticipantDto = Of<typeof Participant>;

const Reward = {
  rank: int,
  /** A picture that stands for all of it. */
  customImageUrl: text,
  bundle: list(Sku),
};
export type TournamentReward = Of<typeof Reward>;

const Short = {
  tournamentId: must(text),
  /** The dynamic asset with its texts and pictures. */
  assetId: text,
  expirationTimestampMs: num,
};
const Info = {
  ...Short,
  /** The clans that compete. By it the reward is collected. */
  clansGroupId: must(text),
  participants: list(Participant),
  rewards: list(Reward),
  /** What the player can collect now. */
  availableReward: maybe(Reward),
};
export type TournamentInfo = Of<typeof Info>;

const anyClan = { clanId: must(text) };
export const ClansTournamentsServer = server(
  'stage_data:clans_tournaments_server_path',
  {
    info: get('clan/{clanId}/tournaments', anyClan, list(Info)),
    shortInfo: get('clan/{clanId}/tournaments/shortInfo', anyClan, list({ ...Short, rank: int })),
    collectRewards: post('group/{groupId}/collect', { groupId: must(text) }, {}, { isRepeatable: true, isForm: true }),
  },
  'SIMPLE',
);
