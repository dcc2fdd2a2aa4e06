// The partner's site, as the game's players see it. It asks its own service, and tells the game around it what happens.
import { element, icon, tell, wordsFrom } from './common.js';

// First of all: whatever fails, the player can leave.
document.getElementById('close').addEventListener('click', () => tell('close'));
// The game gives the page its keyboard, and so its back key.
addEventListener('keydown', ({ key }) => key === 'Escape' && document.getElementById('close')?.click());

const asked = new URLSearchParams(location.search);

const who = { userId: asked.get('userId'), sessionId: asked.get('sessionId') };
async function ask(what) {
  const answer = await fetch(what, { method: 'POST', body: JSON.stringify(who) });
  if (!answer.ok) throw new Error(`${what}: ${answer.status}`);
  return answer.json();
}

const say = await wordsFrom(ask);

const card = (picture, title, text, ...end) =>
  element(
    'article',
    {},
    icon(picture),
    element('div', {}, element('h2', { textContent: title }), element('p', { textContent: text })),
    ...end,
  );
const strong = (textContent) => element('strong', { textContent });

const medals = ['3rd-place-medal', '2nd-place-medal', '1st-place-medal', 'trophy', 'gem-stone', 'crown', 'glowing-star'];
const pictures = { SP_MULTIPLIER: 'glowing-star', RC_MULTIPLIER: 'money-bag', RC_FOR_PX_SIGN_IN: 'wrapped-gift' };

let [data, account] = [];
async function load() {
  [data, account] = await Promise.all([ask('widgetData'), ask('getPXUserInfo')]);
}

/** `what` is "left" or "soon". */
function timeText(what, seconds) {
  const hours = Math.max(1, Math.round(seconds / 3600));
  return hours < 48 ? say(`${what}_hours`, hours) : say(`${what}_days`, Math.round(hours / 24));
}

function status() {
  const { statusId, statusPoints, statusPointsUntilStatusUp } = data.status;
  const at = data.config.statuses.findIndex((level) => level.statusId === statusId);
  const [level, next] = data.config.statuses.slice(at);
  const done = next ? (statusPoints - level.minPoints) / (next.minPoints - level.minPoints) : 1;
  const bar = element('div', { className: 'bar' }, element('div'));
  bar.firstChild.style.width = `${100 * done}%`;
  const way = next ? say('next', statusPointsUntilStatusUp, say(`status_${next.statusId}`)) : say('highest');
  const about = element('div', {}, element('h2', { textContent: say(`status_${statusId}`) }), element('p', { textContent: say('points', statusPoints) }), bar, element('p', { textContent: way })); // prettier-ignore
  return [
    element('article', { className: 'status' }, icon(medals[statusId - 1]), about),
    card(
      'coin',
      say('credits'),
      account.accountId ? say('account', account.accountId) : say('credits_how'),
      strong(account.postedRCBalance.toLocaleString(document.documentElement.lang)),
    ),
  ];
}

function promotions() {
  return data.promotions
    .filter(({ type }) => type !== 'RC_FOR_PX_SIGN_IN' || !account.accountId)
    .sort((one, other) => one.startTime - other.startTime)
    .map(({ type, name, description, startTime, endTime }) => {
      const isOn = startTime <= data.timestamp;
      const link = element('button', { textContent: say('link'), onclick: linkAccount });
      const end =
        type === 'RC_FOR_PX_SIGN_IN'
          ? link
          : strong(isOn ? timeText('left', endTime - data.timestamp) : timeText('soon', startTime - data.timestamp));
      const made = card(pictures[type] ?? 'party-popper', name, description, end);
      made.classList.toggle('soon', !isOn);
      return made;
    });
}

function benefits() {
  const [{ baseRate: points }] = data.exchangeRate.statusPoints.rates;
  const [{ baseRate: credits }] = data.exchangeRate.rewardCredits.rates;
  return [
    card('rocket', say('level'), say('level_how'), strong(`+${data.appRewards.levelUp.statusPoints}`)),
    card('admission-tickets', say('purchase'), say('purchase_how'), strong(`+${points}`)),
    card('money-bag', say('credits'), say('credits_rate_how'), strong(`+${credits}`)),
  ];
}

const tabs = { STATUS: status, PROMOTIONS: promotions, BENEFITS: benefits };

function show(name) {
  const buttons = Object.keys(tabs).map((tab) =>
    element('button', { textContent: say(tab), onclick: () => show(tab), ariaCurrent: tab === name ? 'page' : null }),
  );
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
  const agree = element('button', { textContent: say('agree'), onclick: () => tell('closeByGdprAccept') });
  document.querySelector('main').replaceChildren(card('handshake', say('data'), say('data_how'), agree));
}

const firstTabs = { benefits: 'BENEFITS', faq_kickstarter_bonus: 'PROMOTIONS' };
/** The page is drawn 720 wide. Where that would be too small to read, it shows less and can be scrolled. */
function fit() {
  const zoom = Math.max(innerWidth / 720, 0.75);
  document.documentElement.style.zoom = zoom;
  Object.assign(document.body.style, { width: `${innerWidth / zoom}px`, height: `${innerHeight / zoom}px` });
}
addEventListener('resize', fit);
fit();
if (asked.get('deeplink') === 'GDPR') askConsent();
else {
  await load();
  show(firstTabs[asked.get('deeplink')] ?? 'STATUS');
}
tell('complete');
