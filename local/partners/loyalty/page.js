// The partner's site, as the game's players see it. It asks its own service, and tells the game around it what happens.
import { element, icon, tell } from './common.js';

const asked = new URLSearchParams(location.search);

const who = { userId: asked.get('userId'), sessionId: asked.get('sessionId') };
async function ask(what) {
  const answer = await fetch(what, { method: 'POST', body: JSON.stringify(who) });
  if (!answer.ok) throw new Error(`${what}: ${answer.status}`);
  return answer.json();
}

const card = (picture, title, text, ...end) =>
  element(
    'article',
    {},
    icon(picture),
    element('div', {}, element('h2', { textContent: title }), element('p', { textContent: text })),
    ...end,
  );
const strong = (textContent) => element('strong', { textContent });
const number = (value) => Math.round(value).toLocaleString('en');

const medals = ['3rd-place-medal', '2nd-place-medal', '1st-place-medal', 'trophy', 'gem-stone', 'crown', 'glowing-star'];
const pictures = { SP_MULTIPLIER: 'glowing-star', RC_MULTIPLIER: 'money-bag', RC_FOR_PX_SIGN_IN: 'wrapped-gift' };

let [data, account] = [];
async function load() {
  [data, account] = await Promise.all([ask('widgetData'), ask('getPXUserInfo')]);
}

function timeText(seconds) {
  const hours = Math.max(1, Math.round(seconds / 3600));
  return hours < 48 ? `${hours} h` : `${Math.round(hours / 24)} days`;
}

function status() {
  const { statusId, statusPoints, statusPointsUntilStatusUp } = data.status;
  const at = data.config.statuses.findIndex((level) => level.statusId === statusId);
  const [level, next] = data.config.statuses.slice(at);
  const done = next ? (statusPoints - level.minPoints) / (next.minPoints - level.minPoints) : 1;
  const bar = element('div', { className: 'bar' }, element('div'));
  bar.firstChild.style.width = `${100 * done}%`;
  const way = next ? `${number(statusPointsUntilStatusUp)} more to ${next.statusLabel}` : 'You have reached the highest level.';
  const about = element('div', {}, element('h2', { textContent: level.statusLabel }), element('p', { textContent: `${number(statusPoints)} status points` }), bar, element('p', { textContent: way })); // prettier-ignore
  return [
    element('article', { className: 'status' }, icon(medals[statusId - 1]), about),
    card(
      'coin',
      'Reward credits',
      account.accountId ? `Account ${account.accountId}` : 'Purchases in the game bring credits.',
      strong(number(account.postedRCBalance)),
    ),
  ];
}

function promotions() {
  return data.promotions
    .filter(({ type }) => type !== 'RC_FOR_PX_SIGN_IN' || !account.accountId)
    .sort((one, other) => one.startTime - other.startTime)
    .map(({ type, name, description, startTime, endTime }) => {
      const isOn = startTime <= data.timestamp;
      const link = element('button', { textContent: 'LINK', onclick: linkAccount });
      const end =
        type === 'RC_FOR_PX_SIGN_IN'
          ? link
          : strong(isOn ? `${timeText(endTime - data.timestamp)} left` : `in ${timeText(startTime - data.timestamp)}`);
      const made = card(pictures[type] ?? 'party-popper', name, description, end);
      made.classList.toggle('soon', !isOn);
      return made;
    });
}

function benefits() {
  const [{ baseRate: points }] = data.exchangeRate.statusPoints.rates;
  const [{ baseRate: credits }] = data.exchangeRate.rewardCredits.rates;
  return [
    card('rocket', 'Level up', 'Each new level in the game brings status points.', strong(`+${data.appRewards.levelUp.statusPoints}`)),
    card('admission-tickets', 'Purchases', 'Each dollar that you spend brings status points.', strong(`+${points}`)),
    card('money-bag', 'Reward credits', 'Each dollar brings credits, too. They are yours to keep.', strong(`+${credits}`)),
  ];
}

const tabs = { STATUS: status, PROMOTIONS: promotions, BENEFITS: benefits };

function show(name) {
  const buttons = Object.keys(tabs).map((textContent) => element('button', { textContent, onclick: () => show(textContent) }));
  buttons.find(({ textContent }) => textContent === name).setAttribute('aria-current', 'page');
  document.querySelector('nav').replaceChildren(...buttons);
  document.querySelector('main').replaceChildren(...tabs[name]());
}

async function linkAccount({ target }) {
  target.disabled = true;
  try {
    await ask('linkAccount');
    await load();
    show('STATUS');
    tell('popupdata?KestrunePopupEvent.pxLinked');
    tell('popupdata?KestrunePopupEvent.updateWidgetData');
  } catch {
    target.disabled = false;
  }
}

/** The consent has no way out but an answer. */
function askConsent() {
  document.getElementById('close').remove();
  const agree = element('button', { textContent: 'I AGREE', onclick: () => tell('closeByGdprAccept') });
  document
    .querySelector('main')
    .replaceChildren(card('handshake', 'Your data', 'The programme keeps your points and purchases, and tells nobody else.', agree));
}

const firstTabs = { benefits: 'BENEFITS', faq_kickstarter_bonus: 'PROMOTIONS' };
const fit = () => (document.documentElement.style.zoom = innerWidth / 720 || 1);
addEventListener('resize', fit);
fit();
document.getElementById('close').addEventListener('click', () => tell('close'));
// The game gives the page its keyboard, and so its back key.
addEventListener('keydown', ({ key }) => key === 'Escape' && document.getElementById('close')?.click());
if (asked.get('deeplink') === 'GDPR') askConsent();
else {
  await load();
  show(firstTabs[asked.get('deeplink')] ?? 'STATUS');
}
tell('complete');
