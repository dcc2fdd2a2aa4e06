import { steer } from '../../server/control.ts';

const style = `
  main { position: fixed; inset: 0; overflow: auto; padding: 32px max(24px, 50vw - 480px); background: #140b2e; color: #efe9ff; font: 16px/1.5 system-ui }
  h1 { margin: 0; color: #ffd45e } h2 { margin: 22px 0 6px; font-size: 15px; color: #b9a8ee }
  a { color: #ffd45e } section a { display: inline-block; margin: 0 8px 8px 0; padding: 6px 14px; border-radius: 16px; background: #33206e; color: inherit; text-decoration: none }
  section a:hover, section a:focus { background: #5b3cc4 }
  input { width: 100%; box-sizing: border-box; padding: 10px 14px; border: 0; border-radius: 10px; background: #241650; color: inherit; font: inherit }`;

function element(tag: string, fields: Record<string, unknown>, ...children: (Node | string)[]): HTMLElement {
  const made = Object.assign(document.createElement(tag), fields);
  made.append(...children);
  return made;
}

export async function listStories(): Promise<void> {
  const sections = Object.entries(await steer('').stories()).map(([feature, names]) => {
    const links = names.map((name) => element('a', { href: `${location.search}&story=${feature}/${name}` }, name));
    return element('section', {}, element('h2', {}, feature), ...links);
  });
  const search = element('input', { placeholder: 'Find a feature or story', autofocus: true }) as HTMLInputElement;
  search.addEventListener('input', () => {
    for (const section of sections) section.hidden = !section.textContent.toLowerCase().includes(search.value.toLowerCase());
  });
  const rich = element('a', { href: '?screen=rich' }, 'play everything as a rich player');
  const intro = element('p', {}, 'Each story opens the whole game for a new player in that situation. Or ', rich, '.');
  document.body.append(element('style', {}, style), element('main', {}, element('h1', {}, 'Stories'), intro, search, ...sections));
}
