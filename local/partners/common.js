// What all partners' pages share.

/** The page around this one. It alone may hear what happens here. */
export const game = location.ancestorOrigins?.[0] ?? (document.referrer && new URL(document.referrer).origin);
export const tell = (message) => game && parent.postMessage(message, game);

/** All texts go in as texts. */
export function element(kind, fields = {}, ...children) {
  const made = Object.assign(document.createElement(kind), fields);
  made.append(...children);
  return made;
}
export const icon = (name) => element('img', { src: `../icons/${name}.svg`, alt: '' });

/** Without its service a page is of no use: `leave` takes it away, and nothing goes on. */
export const asker = (service, sessionToken, leave) =>
  async function ask(what, fields = {}) {
    let status = 0;
    try {
      const answer = await fetch(`${service}/${what}`, { method: 'POST', body: JSON.stringify({ ...fields, sessionToken }) });
      status = answer.status;
      if (answer.ok) return await answer.json();
    } catch {}
    leave(status, `${what} is not available`);
    return new Promise(() => {});
  };

/**
 * `say('hello', 'Ann')` is a text in the language in which the player plays the game. What the page holds already names its
 * texts by `data-text`, and buttons with a mark by `aria-label`.
 */
export async function wordsFrom(ask) {
  const { language, texts } = await ask('texts');
  const say = (key, ...values) => (texts[key] ?? key).replace(/\{(\d)\}/g, (_, i) => values[i].toLocaleString(language));
  document.documentElement.lang = language;
  document.title = say('title');
  for (const node of document.querySelectorAll('[data-text]')) node.textContent = say(node.dataset.text);
  for (const node of document.querySelectorAll('[aria-label]')) node.ariaLabel = say(node.ariaLabel);
  return say;
}

/** A field for a message, with its button. */
export function writing(say, placeholder, send) {
  const field = element('textarea', { placeholder: say(placeholder), maxLength: 1000, rows: 3 });
  const button = element('button', { className: 'go', textContent: say('send') });
  const form = element('form', {}, field, button);
  form.addEventListener('submit', async (event) => {
    event.preventDefault();
    if (!field.value.trim() || button.disabled) return;
    button.disabled = true;
    await send(field.value);
    field.value = '';
    button.disabled = false;
  });
  field.addEventListener('keydown', (event) => {
    if (event.key !== 'Enter' || event.shiftKey || event.isComposing) return;
    event.preventDefault();
    form.requestSubmit();
  });
  return form;
}

export const isAnswered = (messages) => messages.at(-1)?.from !== 'player';

/** A conversation with somebody of the partner's people. */
export function showTalk(say, talk, messages) {
  const said = messages.map(({ from, text }) => element('p', { className: from, textContent: text }));
  if (!isAnswered(messages)) said.push(element('p', { className: 'support', textContent: say('writing') }));
  talk.replaceChildren(...said);
  talk.scrollTop = talk.scrollHeight;
}
