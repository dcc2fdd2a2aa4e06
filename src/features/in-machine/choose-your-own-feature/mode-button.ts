import { button, holder, label, sceneView, states, type ViewOf } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';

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

export function showMode(host: Host, view: ViewOf<typeof ModeButton>, { id, isSelected, isNew }: Mode): void {
  view.title.text = words(host, `featureMode${id}${isSelected ? 's' : ''}`);
  view.colour.state = isSelected ? 'selected' : 'default';
  view.newLabel.visible = isNew;
}
