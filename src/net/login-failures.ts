import { ConnectionLostPopup } from '../framework/popups/connection-lost.ts';
import { GenericPopup } from '../framework/popups/generic.ts';
import { Screen } from '../framework/screen.ts';
import { GenericErrorPopup } from '../framework/view.ts';
import type { Fields } from '../runtime/analytics/events.ts';
import { EventStream, StreamSettings } from '../runtime/analytics/stream.ts';
import { newId } from '../runtime/base/bytes.ts';
import type { Host } from '../runtime/host.ts';
import { optional } from '../runtime/inject.ts';
import { flag, int, list } from '../runtime/record.ts';
import { Refused, Unreachable } from '../runtime/server.ts';
import { config } from '../runtime/settings.ts';
import { words } from '../runtime/words.ts';
import { IDevice } from './device.ts';
import { ILauncher } from './launcher.ts';
import { refusals } from './refusals.ts';
import { forgetTokens } from './registration.ts';

const Maintenance = config({ MAINTENANCE_GLOBAL: flag, MAINTENANCE_CLIENT_TYPES: list(int) });

const patience = 1000; // ms between two attempts, if the player taps faster
const maintenanceMs = 60_000; // until the next attempt, if they do not tap at all

function isMaintenance(app: Host): boolean {
  const { MAINTENANCE_GLOBAL: forAll, MAINTENANCE_CLIENT_TYPES: types } = app.get(Maintenance);
  return forAll || types.includes(app.get(IDevice).clientType);
}

/** The configuration knows of some maintenances, and spares the server the question. */
export function refuseInMaintenance(app: Host): void {
  if (isMaintenance(app)) throw new Refused('login', 503, refusals.maintenance, 'maintenance');
}

/** What the player sees when the server does not let them in, by its error code. */
const answers: Readonly<Record<number, (host: Host, refusal: Refused) => Promise<unknown>>> = {
  async [refusals.maintenance](host) {
    const seen = say(host, 'titleTxtOhNoText', ['line1TxtWeAreCurrentlyText', 'line3TxtTryAgainLaterText'], 'btnNameReconnectText');
    await Promise.race([seen, host.delay(maintenanceMs)]);
    if (isMaintenance(host)) host.get(IDevice).restart(); // only a new start brings a new configuration
  },
  [refusals.restricted]: (host) => say(host, 'popups_title_OopsWithDots', ['popups_loginRestricted']),
  [refusals.blocked](host, { message }) {
    tell(host, 'USER_BLOCKED', { response: message });
    return say(host, 'popups_title_PrasUserRestricted', ['popups_message_PrasUserRestricted']);
  },
  async [refusals.doubted](host, { message }) {
    forgetTokens(host);
    tell(host, 'GENERIC_ERROR_POPUP', { category: 'Login', reason: message, id: newId() });
    await host.show(GenericErrorPopup, { line: 'popups_loginDoubted' });
    await host.get(ILauncher).logOut();
  },
};

/** When the player has seen why they cannot come in, it is worth another try. */
export async function explain(app: Host, error: unknown): Promise<void> {
  const me = app.at(app.get(optional(Screen))?.errors);
  const answer = error instanceof Refused && answers[error.code];
  if (answer) await answer(me, error);
  else if (error instanceof Unreachable) await me.show(ConnectionLostPopup, { why: 'genericError', close: false });
  else await me.show(GenericErrorPopup);
  me.end();
  await app.delay(patience);
}

/** By keys of texts. */
function say(host: Host, title: string, lines: readonly string[], button = 'popups_btnName_Ok') {
  const text = (key: string) => words(host, key);
  return host.show(GenericPopup, { title: text(title), lines: lines.map(text), buttons: [text(button)], close: false });
}

/** Analytics of somebody who has no session. */
function tell(host: Host, name: string, fields: Fields): void {
  const stream = new EventStream(host, host.get(config(StreamSettings)), () => ({ client_type_id: host.get(IDevice).clientType }));
  stream.logEvent(name, fields, { isUrgent: true });
}
