import { hasFlag } from '../../framework/feature.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { flag, list, reader, text } from '../../runtime/record.ts';
import { config } from '../../runtime/settings.ts';
import { device } from './device.ts';
import { getAgeConsentParameter } from './server.ts';

const log = logger('UserConsent', Category.THIRD_PARTY);

const ConsentConfig = config({ ADS_CONSENT_SETTINGS_ID: text });
const Consents = reader(list({ dataProcessor: text, status: flag }));

/** What the player has agreed to. They may change their mind in the settings at any time, so ask anew each time. */
class UserConsent {
  #isConfigured: Promise<boolean> | undefined;
  #isChild: Promise<boolean> | undefined;
  #wasAsked = false;
  constructor(private readonly session: Host) {}

  /** Whether advertisements may be loaded. Where the law wants the question, the player hears it first. */
  async isGiven(): Promise<boolean> {
    const { session } = this;
    const { usercentricsPlugin: consent, appLovinPlugin: ads } = device;
    if (!consent || !ads) return false;
    try {
      this.#isConfigured ??= consent.configure({ settingsId: session.get(ConsentConfig).ADS_CONSENT_SETTINGS_ID });
      if (!(await session.wait(this.#isConfigured))) return false;
      const { shouldCollectConsent } = await session.wait(consent.isReady());
      if (shouldCollectConsent && this.#wasAsked) return false;
      const answered = shouldCollectConsent ? await this.#ask(consent) : await session.wait(consent.getConsents());
      const consents = Consents(answered ?? [], 'consents');
      const isGiven = consents.length > 0 && consents.every(({ status }) => status);
      ads.setHasUserConsent(isGiven);
      ads.setDoNotSell(!isGiven && hasFlag(session, 'AdsIsClaiforniaState'));
      this.#isChild ??= getAgeConsentParameter(session).then((value) => value === 'true');
      return isGiven && !(await session.wait(this.#isChild));
    } catch (error) {
      if (session.ended) throw error;
      this.#isConfigured = this.#isChild = undefined;
      log.warn('The consent has not come, so no advertisement is loaded', error);
      return false;
    }
  }

  /** Once in a visit, whether the player answers or not. */
  async #ask(consent: NonNullable<typeof device.usercentricsPlugin>): Promise<readonly object[] | undefined> {
    const choice = await interrupt(this.session, { rank: 'news' }, (me) => {
      this.#wasAsked = true;
      return me.wait(consent.showFirstLayer());
    });
    return choice?.consents;
  }
}
export const userConsent = perSession((session) => new UserConsent(session));
