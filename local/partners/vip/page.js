// The VIPs' chat, as the game's players see it. Its address says who is asking.
import { asker, element, isAnswered, showTalk, tell, wordsFrom, writing } from './common.js';

const ask = asker('.', new URLSearchParams(location.search).get('sessionToken'), () => tell({ exitCode: 'NOT_AVAILABLE' }));
const say = await wordsFrom(ask);

const talk = document.querySelector('.talk');
let shown = '';
function show({ messages }) {
  if (JSON.stringify(messages) === shown) return; // who has scrolled up stays there
  shown = JSON.stringify(messages);
  showTalk(say, talk, messages);
  document.querySelector('nav').hidden = !isAnswered(messages);
}
const write = async (text) => show(await ask('write', { text }));

for (const textContent of ['ask_machine', 'ask_coins', 'ask_thanks'].map((key) => say(key)))
  document.querySelector('nav').append(element('button', { textContent, onclick: () => write(textContent) }));
document.body.append(writing(say, 'write', write));
document.getElementById('close').addEventListener('click', () => tell({ exitCode: 'USER_CANCELED' }));

show(await ask('messages'));
tell({ action: 'HIDE_CLOSE_BUTTON' });

// Answers come while the player looks on. A chat that is put aside has no size, and reads nothing.
setInterval(async () => {
  if (innerWidth > 0) show(await ask('messages'));
}, 1500);
