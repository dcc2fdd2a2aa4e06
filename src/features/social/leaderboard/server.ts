import type { Host } from '../../../runtime/host.ts';
import { flag, int, list, must, num, type Of, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

const Leader = { userId: must(text), name: text, avatar: text, level: int, score: num, isFriend: flag };
export type Leader = Of<typeof Leader>;

export const LeaderboardServer = server(
  'stage_data:leaderboard_server_path',
  { leadersInfo: get('leaders/info', {}, { leaders: list(Leader) }) },
  'SIMPLE',
);

export async function getLeaders(host: Host): Promise<Leader[]> {
  try {
    return (await host.ask(LeaderboardServer.leadersInfo, {})).leaders;
  } catch (cause) {
    throw host.ended ? cause : new Error('Failed to get leaderboard info', { cause });
  }
}
