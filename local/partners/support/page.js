// The support's page, as the game's players see it. The game around it hands over who is asking, and hears what happens.
import { asker, element, game, icon, isAnswered, showTalk, tell as post, wordsFrom, writing } from './common.js';

const sender = 'support-portal-widget';
const tell = (action, payload) => post({ action, sender, payload });
const leave = (status, code, message) => tell('EXIT_CODE', { status, code, message });

const params = await new Promise((done) => {
  addEventListener('message', ({ source, origin, data }) => {
    if (source === parent && origin === game && data?.action === 'SET_PARAMS') done(data.payload);
  });
  tell('READY');
});

const ask = asker(params.apiHost, params.sessionToken, (code, message) => leave('error', code, message));

const say = await wordsFrom(ask);
const topics = { purchase: 'shopping-cart', coins: 'coin', machine: 'slot-machine', account: 'key' };

const main = document.querySelector('main');
const [back, minimize, close] = ['back', 'minimize', 'close'].map((id) => document.getElementById(id));
let desk = await ask('tickets');
let open; // the id of the shown conversation

function show(title, ...content) {
  document.querySelector('h1').textContent = title;
  [back.hidden, minimize.hidden] = [title === say('title'), !open];
  main.replaceChildren(...content);
}

function showHome() {
  open = undefined;
  const cards = Object.entries(topics).map(([topic, picture]) =>
    element('button', { className: 'topic', onclick: () => showForm(topic) }, icon(picture), say(`topic_${topic}`)),
  );
  const lines = desk.tickets.map((ticket) => {
    const last = element('p', { textContent: ticket.messages.at(-1).text });
    const state = element('strong', { textContent: say(isAnswered(ticket.messages) ? 'answered' : 'working') });
    return element(
      'button',
      { className: 'ticket', onclick: () => showTicket(ticket.id) },
      icon(topics[ticket.topic]),
      element('div', {}, say(`topic_${ticket.topic}`), last),
      state,
    );
  });
  show(
    say('title'),
    element('h2', { textContent: say('hello', desk.name) }),
    element('div', { className: 'topics' }, ...cards),
    ...(lines.length > 0 ? [element('h2', { textContent: say('conversations') }), ...lines] : []),
    element('h2', { textContent: say('quick') }),
    ...['bonus', 'locked', 'devices'].map((about) =>
      element('details', {}, element('summary', {}, say(`question_${about}`)), say(`quick_${about}`)),
    ),
  );
}

function showForm(topic) {
  const form = writing(say, 'write', async (text) => {
    desk = await ask('write', { topic, text });
    showTicket(desk.tickets[0].id);
  });
  show(say(`topic_${topic}`), element('h2', { textContent: say(`ask_${topic}`) }), form);
  form.firstChild.focus();
}

const talk = element('div', { className: 'talk' });
const showMessages = () => showTalk(say, talk, desk.tickets.find(({ id }) => id === open).messages);

function showTicket(id) {
  open = id;
  const form = writing(say, 'reply', async (text) => {
    desk = await ask('reply', { ticketId: id, text });
    if (open === id) showMessages();
  });
  show(say(`topic_${desk.tickets.find((ticket) => ticket.id === id).topic}`), talk, form);
  showMessages();
}

// Answers come while the player looks on.
setInterval(async () => {
  const ticket = desk.tickets.find(({ id }) => id === open);
  if (!ticket || isAnswered(ticket.messages)) return;
  desk = await ask('tickets');
  if (open) showMessages();
}, 1000);

back.addEventListener('click', showHome);
close.addEventListener('click', () => leave('canceled', 0));
minimize.addEventListener('click', () =>
  tell('MINIMIZE', { supportSessionId: open, target: 'conversation', endTime: desk.now + 3_600_000 }),
);

if (desk.tickets.some(({ id }) => id === params.supportSessionId)) showTicket(params.supportSessionId);
else showHome();
tell('LOADED');
