import { keyOf } from '../../src/machine/answer.ts';
import { pictureOfIcon } from '../../src/machine/look/parts.ts';
import type { Rulebook, Wanted } from '../../src/machine/stand-in/rulebook.ts';

/** For each field of a machine a table like its reels: there a developer says on which icons they stop next. */
export function iconPanel({ machine, fields }: Rulebook, ask: (icons: Wanted) => void): HTMLElement {
  const choices = new Map<string, HTMLSelectElement>();
  const tables = fields.map(({ rows, strips }, field) => {
    const icons = [...new Set(strips.flat())].sort((a, b) => a - b);
    const table = document.createElement('table');
    for (let line = 0; line < rows; line++) {
      const row = table.insertRow();
      for (const reel of strips.keys()) {
        const choice = document.createElement('select');
        choice.style.width = '6em';
        choice.append(new Option(), ...icons.map((icon) => new Option(`${icon} ${pictureOfIcon(machine, icon)}`, String(icon))));
        choices.set(keyOf({ field, reel, line }), choice);
        row.insertCell().append(choice);
      }
    }
    return table;
  });
  const stop = Object.assign(document.createElement('button'), { textContent: 'stop on these' });
  stop.addEventListener('click', () => {
    const chosen = [...choices].filter(([, { value }]) => value);
    ask(Object.fromEntries(chosen.map(([cell, { value }]) => [cell, Number(value)])));
  });
  const panel = document.createElement('details');
  panel.append(Object.assign(document.createElement('summary'), { textContent: 'icons …' }), ...tables, stop);
  return panel;
}
