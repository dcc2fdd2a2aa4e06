import { edition } from '../../native/environment.ts';
import { configNumber } from '../late/configuration.ts';
import { track } from '../services/analytics.ts';
import { pairsOf } from '../services/query.ts';
import { storedRoll } from '../services/stored.ts';

const keys = {
  roll: 'captcha_percentage_roll',
  wanted: 'captcha_needed_by_deeplink',
  shown: 'captcha_was_shown',
  passed: 'captcha_was_passed',
};
/** Links of dubious origin carry one of these. */
const marks = { everybody: 'dgfxdsyzy', guests: 'kipxpiarbw' };

/** Lets the player pass once they have shown that they are human, if that is asked of them. `false`: they have turned back. */
export async function isHuman(login: 'guest' | 'facebook'): Promise<boolean> {
  const { Captcha } = globalThis;
  if (!edition.can('captcha') || !Captcha || localStorage.getItem(keys.passed) === 'true') return true;
  if (!isWantedByLink(login) && !isWantedByChance()) return true;
  localStorage.setItem(keys.shown, 'true');
  track('captcha_shown');
  if (!(await Captcha.open())) return false;
  track('captcha_passed');
  localStorage.setItem(keys.passed, 'true');
  return true;
}

/** Asked once, it stays asked until the player has passed. */
function isWantedByLink(login: 'guest' | 'facebook'): boolean {
  const mark = pairsOf(pairsOf(app_vars.deeplinksUrl ?? '')['deep_link_value'] ?? '')['cap'];
  if (mark === marks.everybody || (mark === marks.guests && login === 'guest')) localStorage.setItem(keys.wanted, 'true');
  return localStorage.getItem(keys.wanted) === 'true';
}

const isWantedByChance = () => storedRoll(keys.roll, () => Math.random() * 100) <= configNumber('captcha:captcha_percentage');
