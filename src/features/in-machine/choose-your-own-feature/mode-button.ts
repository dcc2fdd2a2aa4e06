import { button, holder, label, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { findWords, words } from '../../../runtime/words.ts';

export const ModeButton = sceneView('FeatureChoice/sceneButtonsItems.object', {
  choose: button('btnFeatureName'),
  colour: states('btnColorMode', 'default', 'selected'),
  title: label('featureModesTitles'),
  newLabel: holder('featureModesNewLabel'),
});

export interface Mode {
  readonly id: number;
  readonly isSelected: boolean;
  readonly isNew: boolean;
}

/** Its name, that of the chosen one, or a line about it. Operators may bring modes of which we know nothing yet. */
export const modeText = (host: Host, id: number, kind: '' | 's' | '_line'): string =>
  findWords(host, `featureMode${id}${kind}`) ?? words(host, `featureMode${kind}`);

export function showMode(host: Host, view: ViewOf<typeof ModeButton>, { id, isSelected, isNew }: Mode): void {
  view.title.text = modeText(host, id, isSelected ? 's' : '');
  view.colour.state = isSelected ? 'selected' : 'default';
  view.newLabel.visible = isNew;
}
