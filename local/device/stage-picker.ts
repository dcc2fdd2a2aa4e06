import type { Stage } from '../../src/startup/early/stages.ts';
import type { Host, Page } from './phone.ts';

/** Asks a developer on which servers they want to play. */
export const stagePicker = (host: Host): Pick<Page, 'pickStage'> => ({
  pickStage(list) {
    const stages = JSON.parse(list) as readonly Stage[];
    const dialog = document.querySelector<HTMLDialogElement>('#stages')!;
    const select = dialog.querySelector('select')!;
    select.append(...stages.map(({ name }) => new Option(name)));
    dialog.addEventListener('close', () => {
      const wishes = Array.from(dialog.querySelectorAll('input'), ({ name, checked }) => [name, checked]);
      host.__onDebugConfigReady(JSON.stringify({ ...stages[select.selectedIndex], ...Object.fromEntries(wishes) }));
    });
    dialog.showModal();
  },
});
