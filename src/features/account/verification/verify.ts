/*
 * Leads the player through proving who they are. verify asks the server for the state, picks a
 * flow by its type and returns whether the player has passed. The hosted flow begins an inquiry,
 * opens its page after a tap and then asks the server again each time the player says they are
 * done.
 */
import { busy } from '../../../framework/popups/busy.ts';
import { GenericPopup } from '../../../framework/popups/generic.ts';
import { IBrowser } from '../../../runtime/browser.ts';
import type { Host } from '../../../runtime/host.ts';
import { or, text } from '../../../runtime/record.ts';
import { config } from '../../../runtime/settings.ts';
import { words } from '../../../runtime/words.ts';
import type { VerificationRequest } from './api.ts';
import { VerificationServer } from './server.ts';

const Config = config({ AGE_CONSENT_PERSONA_VERIFY_URL: or(text, 'https://inquiry.glimmerbay.example/verify') });

/**
 * Both values are encoded, since a redirect address has characters of its own, such as & or ?,
 * that would otherwise split the query.
 */
const verificationUrl = (base: string, inquiryId: string, redirectUrl?: string): string =>
  `${base}?is-webview=false&inquiry-id=${encodeURIComponent(inquiryId)}${redirectUrl ? `&redirect-uri=${encodeURIComponent(redirectUrl)}` : ''}`;

/** The player answers the service's questions in the browser. Only our server learns how that went. */
async function hostedInquiry(host: Host, { source, redirectUrl }: VerificationRequest): Promise<boolean> {
  const inquiry = await busy(host, (me) => me.ask(VerificationServer.begin, { source }));
  const say = (key: string) => words(host, `verification_${key}`);
  const asks = async (line: string, button: string) =>
    (await host.show(GenericPopup, { title: say('title'), lines: [say(line)], buttons: [say(button)], picture: 'ui/shield' })) ===
    'FIRST_BUTTON';
  // Browsers open a page only right after a tap.
  if (!inquiry || !(await asks('intro', 'open'))) return false;
  host.get(IBrowser).browseUri(verificationUrl(host.get(Config).AGE_CONSENT_PERSONA_VERIFY_URL, inquiry.inquiryId, redirectUrl));
  // The first popup says "waiting", later ones "not_yet". A state that could not be fetched is not
  // a pass either, as only an explicit false ends the loop with true. Closing the popup by
  // anything but its button leaves the loop and gives false.
  for (let line = 'waiting'; await asks(line, 'done'); line = 'not_yet')
    if ((await busy(host, (me) => me.ask(VerificationServer.state)))?.isNeeded === false) return true;
  return false;
}

/**
 * Keyed by the type that the server sends. A further kind of verification needs an entry here.
 */
const flows = new Map([['HOSTED_INQUIRY', hostedInquiry]]);

export async function verify(host: Host, request: VerificationRequest): Promise<boolean> {
  const state = await busy(host, (me) => me.ask(VerificationServer.state));
  // Two cases end here: a state that needs nothing counts as passed, and no state at all counts as
  // not passed.
  if (!state?.isNeeded) return state !== undefined;
  const flow = flows.get(state.type);
  if (!flow) throw new Error(`No verification flow registered for type: ${state.type}`);
  return flow(host, request);
}
