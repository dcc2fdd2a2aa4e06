import type { Host } from '../../../runtime/host.ts';
import { int, list, maybe, must, text } from '../../../runtime/record.ts';
import { post, server } from '../../../runtime/server.ts';
import { MatchingAllInvitations, MatchingCandidates, noCandidates } from './model.ts';

const featureName = must(text);
/** None of these does more when it arrives twice. */
const again = { isRepeatable: true } as const;

export const MatchingServer = server('stage_data:players_matching_service_path', {
  getAllInvitations: post('invitations', { featureName }, MatchingAllInvitations, again),
  getCandidates: post(
    'candidates',
    { featureName, domains: list(text), limit: int, offset: int, nameFilter: maybe(text) },
    { pagedResponse: MatchingCandidates },
    again,
  ),
  invite: post('invite', { featureName, userId: must(text), domain: text }, {}, again),
  accept: post('accept', { featureName, userId: must(text) }, {}, again),
  reject: post('reject', { featureName, userId: must(text) }, {}, again),
  cancel: post('cancel', { featureName, userId: must(text) }, {}, again),
  /** Accepts all invitations, and invites everybody else who may be invited. */
  fulfill: post('fulfill', { featureName }, {}, again),
});

/** Where the server looks for people to play with. */
const domains = ['friend', 'player', 'guest'];
export const pageSize = 6;
const searchLimit = 20;

/** One more page of people whom the player may invite. */
export async function getCandidates(host: Host, feature: string, offset = 0): Promise<MatchingCandidates> {
  const page = { featureName: feature, domains, limit: pageSize, offset, nameFilter: undefined };
  return (await host.ask(MatchingServer.getCandidates, page)).pagedResponse;
}

export async function search(host: Host, feature: string, typed: string): Promise<MatchingCandidates> {
  if (typed === '') return noCandidates;
  const wanted = { featureName: feature, domains, limit: searchLimit, offset: 0, nameFilter: typed.trim() };
  return (await host.ask(MatchingServer.getCandidates, wanted)).pagedResponse;
}
