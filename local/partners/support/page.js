// The support's page, as the game's players see it. The game around it hands over who is asking, and hears what happens.
import { asker, element, game, icon, isAnswered, showTalk, tell as say, writing } from './common.js';

const sender = 'support-portal-widget';
const tell = (action, payload) => say({ action, sender, payload });
const leave = (status, code, message) => tell('EXIT_CODE', { status, code, message });

const params = await new Promise((done) => {
  addEventListener('message', ({ source, origin, data }) => {
    if (source === parent && origin === game && data?.action === 'SET_PARAMS') done(data.payload);
  });
  tell('READY');
});

const ask = asker(params.apiHost, params.sessionToken, (code, message) => leave('error', code, message));

const topics = {
  purchase: { picture: 'shopping-cart', name: 'A purchase', question: 'Which purchase is it about?' },
  coins: { picture: 'coin', name: 'Coins and bonuses', question: 'What is missing?' },
  machine: { picture: 'slot-machine', name: 'A machine', question: 'Which machine, and what has happened?' },
  account: { picture: 'key', name: 'My account', question: 'How can we help with your account?' },
};

const quickAnswers = {
  'When can I collect my next bonus?': 'The chest in the lower bar counts down to it, and waits for you when it is full.',
  'Why is a machine still locked?': 'Each machine opens at a level of its own, which stands on its tile. Every spin brings you closer.',
  'How do I play on another device?': 'Link your account in the menu and log in there with the same account. Coins and levels come along.',
};

const main = document.querySelector('main');
const [back, minimize, close] = ['back', 'minimize', 'close'].map((id) => document.getElementById(id));
let desk = await ask('tickets');
let open; // the id of the shown conversation

function show(title, ...content) {
  document.querySelector('h1').textContent = title;
  [back.hidden, minimize.hidden] = [title === 'Support', !open];
  main.replaceChildren(...content);
}

function showHome() {
  open = undefined;
  const cards = Object.entries(topics).map(([topic, { picture, name }]) =>
    element('button', { className: 'topic', onclick: () => showForm(topic) }, icon(picture), name),
  );
  const lines = desk.tickets.map((ticket) => {
    const last = element('p', { textContent: ticket.messages.at(-1).text });
    const state = element('strong', { textContent: isAnswered(ticket.messages) ? 'Answered' : 'We are on it' });
    const { picture, name } = topics[ticket.topic];
    return element(
      'button',
      { className: 'ticket', onclick: () => showTicket(ticket.id) },
      icon(picture),
      element('div', {}, name, last),
      state,
    );
  });
  show(
    'Support',
    element('h2', { textContent: `Hello ${desk.name}, how can we help?` }),
    element('div', { className: 'topics' }, ...cards),
    ...(lines.length > 0 ? [element('h2', { textContent: 'Your conversations' }), ...lines] : []),
    element('h2', { textContent: 'Quick answers' }),
    ...Object.entries(quickAnswers).map(([question, text]) => element('details', {}, element('summary', {}, question), text)),
  );
}

function showForm(topic) {
  const { name, question } = topics[topic];
  const form = writing('Write to us …', async (text) => {
    desk = await ask('write', { topic, text });
    showTicket(desk.tickets[0].id);
  });
  show(name, element('h2', { textContent: question }), form);
  form.firstChild.focus();
}

const talk = element('div', { className: 'talk' });
const showMessages = () => showTalk(talk, desk.tickets.find(({ id }) => id === open).messages, 'Nora');

function showTicket(id) {
  open = id;
  const form = writing('Your answer …', async (text) => {
    desk = await ask('reply', { ticketId: id, text });
    if (open === id) showMessages();
  });
  show(topics[desk.tickets.find((ticket) => ticket.id === id).topic].name, talk, form);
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
