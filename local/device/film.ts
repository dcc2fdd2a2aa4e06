/** What becomes of an advertisement's film. */
export type FilmEnd = 'watched' | 'skipped' | 'failed';

const english = {
  title: 'Harbour News',
  note: 'A test advertisement. Nobody earns anything.',
  failed: 'Let it fail',
  skipped: 'Skip',
  watched: 'Close and collect',
};
const german: typeof english = {
  title: 'Hafennachrichten',
  note: 'Eine Testwerbung. Niemand verdient etwas.',
  failed: 'Scheitern lassen',
  skipped: 'Überspringen',
  watched: 'Schließen und abholen',
};

const markup = (say: typeof english) => `
  <style>
    #film { width: 100vw; height: 100vh; max-width: none; max-height: none; padding: 0; border: 0; color: #fff; text-align: center;
      font: 400 min(20px, 4.4vh) system-ui; background: radial-gradient(circle at 50% 30%, #2ba7c9, #0d3a6b 60%, #071a3a) }
    #film form { position: absolute; inset: 0; display: grid; place-content: center; justify-items: center; gap: 1em }
    #film b { font-size: 2.4em }
    #film svg { width: 8em; animation: film-boat 3s ease-in-out infinite alternate }
    #film progress { width: min(26em, 70vw) }
    #film p { display: flex; flex-wrap: wrap; justify-content: center; gap: 0.8em; margin: 0 }
    #film button { padding: 0.6em 1.2em; border: 0; border-radius: 2em; background: #ffffff2e; color: #fff; font: inherit; font-weight: 700 }
    #film button[value='watched'] { background: #ffc83c; color: #3a2200 }
    #film button:disabled { opacity: 0.45 }
    @keyframes film-boat { from { transform: translateX(-3em) rotate(-6deg) } to { transform: translateX(3em) rotate(6deg) } }
  </style>
  <form method="dialog">
    <svg viewBox="0 0 100 90"><path fill="#fff" d="M48 6v54H12z" /><path fill="#ffd24a" d="M54 18v42h30z" /><path fill="#e8405c" d="M6 66h88l-14 20H22z" /></svg>
    <b>${say.title}</b>
    <span>${say.note}</span>
    <progress max="5" value="0"></progress>
    <p>
      <button value="failed">${say.failed}</button>
      <button value="skipped">${say.skipped}</button>
      <button value="watched" disabled>${say.watched}</button>
    </p>
  </form>`;

/** A film over the page. It can be closed with its reward once it has run for five seconds. */
export function showFilm(language = globalThis.app_vars?.language): Promise<FilmEnd> {
  const film = Object.assign(document.createElement('dialog'), { id: 'film', innerHTML: markup(language === 'de' ? german : english) });
  document.body.append(film);
  film.showModal();
  const bar = film.querySelector('progress')!;
  const running = setInterval(() => {
    bar.value += 0.1;
    film.querySelector<HTMLButtonElement>('[value=watched]')!.disabled = bar.value < bar.max;
  }, 100);
  return new Promise((answer) =>
    film.addEventListener('close', () => {
      clearInterval(running);
      answer((film.returnValue || 'skipped') as FilmEnd);
      film.remove();
    }),
  );
}
