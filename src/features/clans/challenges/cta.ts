import { InAppActions } from '../../../lobby/actions/api.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import type { ClanChallenge } from './server.ts';

const log = logger('ClanChallengesCta', Category.FEATURE);

/** Does what the arena's button promises. It belongs to the session, since the arena may close because of it. */
export function followChallengeCta(host: Host, { challengeId, cta }: ClanChallenge): void {
  const { challengeCtaActionType: action, challengeCtaActionData: actionData } = cta;
  if (action === 'NONE') return log.error('Incorrect challengeCtaActionType');
  host.get(Session).start((me) => me.ask(InAppActions.handle, { id: challengeId, action, actionData, source: 'CLAN_LOBBY' }));
}
