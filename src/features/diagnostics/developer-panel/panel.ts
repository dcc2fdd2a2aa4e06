import { popup } from '../../../framework/popups/popup.ts';
import { rows } from '../../../framework/views/rows.ts';
import { button, closes, label, list, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';

interface Item {
  readonly id: string;
  readonly name: string;
  /** Of a check box. */
  readonly isOn?: boolean;
}

const Row = sceneView('DeveloperPanel/sceneItem.object', {
  item: button('itemBtn'),
  name: label('itemTxt'),
  check: states('check', 'none', 'off', 'on'),
});

/** A titled list of which the player chooses one, or closes it. */
const SelectionPopup = popup(
  'DeveloperPanel/scenePanel@.object',
  { title: label('titleTxt'), items: list('placeItem'), close: closes('closeBtn', 'CLOSE') },
  async (view, { title, items }: { title: string; items: readonly Item[] }, host) => {
    view.title.text = title;
    const shown = rows(host, view.items, Row, (row, { name, isOn }: Item) => {
      row.name.text = name;
      row.check.state = isOn === undefined ? 'none' : isOn ? 'on' : 'off';
    });
    shown.show(items);
    const [, chosen] = await host.next(shown.tapped);
    return chosen;
  },
);

/** Nothing when the list was closed. */
export async function pick(host: Host, title: string, items: readonly Item[]): Promise<Item | undefined> {
  const chosen = await host.show(SelectionPopup, { title, items });
  return chosen === 'CLOSE' ? undefined : chosen;
}
SelectionPopup.example = { title: 'Search for machine', items: [{ id: '1', name: 'Old Town Classic' }] };
