/*
 * Answers the request to share an invitation. It fetches the player's code, puts it into a link,
 * and passes that on through a text message or the clipboard. Only the clipboard way ends with a
 * popup, which also shows the link itself.
 */
import { copyText } from '../../../framework/app/clipboard.ts';
import { Links } from '../../../framework/app/links.ts';
import { feature } from '../../../framework/feature.ts';
import { busy } from '../../../framework/popups/busy.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import type { UserAction } from '../../../framework/user-actions.ts';
import { queryOf, withQuery } from '../../../runtime/base/uri.ts';
import { answer } from '../../../runtime/bus.ts';
import { ITextCommunicator } from '../../../runtime/device-services.ts';
import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';
import { words } from '../../../runtime/words.ts';
import { Referral } from './api.ts';
import { ReferralServer } from './server.ts';

/** A phone opens its messages; elsewhere the link goes to the clipboard. */
async function shareInvitationLink(host: Host, { message }: { message: UserAction }): Promise<void> {
  // Without an invitation the request ends quietly: nothing is logged and no popup opens.
  const invitation = await busy(host, (me) => me.ask(ReferralServer.invitation, {}));
  if (!invitation) return;
  // A code `abc` adds `referral=abc` to the query of the invitation link.
  const link = withQuery(host.get(Links).LINKS_INVITE, queryOf([['referral', invitation.code]]));
  const messages = host.get(ITextCommunicator);
  const channel = messages.canSendSms() ? 'SMS' : 'CLIPBOARD';
  // Logged before the link is handed over, so it counts attempts and not messages that were sent.
  logEvent(host, 'FTUE_REFERRAL_INVITE_LINK', { in_app_id: message.id, source: message.source, link, channel });
  if (channel === 'SMS') return messages.sendSms(words(host, 'referral_text', link));

  const isCopied = await copyText(host, link);
  // The link is shown in both cases, so that a player whose clipboard refused it can still pass it
  // on.
  const lines = [words(host, isCopied ? 'referral_copied' : 'referral_send'), link];
  await host.show(GenericPopup, {
    title: words(host, 'referral_title'),
    lines,
    buttons: [words(host, 'popups_btnName_Ok')],
    picture: 'ui/gift',
  });
}

export default feature({ always: [answer(Referral, { shareInvitationLink })] });
