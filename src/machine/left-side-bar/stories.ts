import { themes } from '../../framework/look/theme.ts';
import { showFeatureWidget } from '../../framework/widgets/widget.ts';
import { type Host, Session } from '../../runtime/host.ts';
import { Observable } from '../../runtime/observable.ts';
import { switchFor } from '../../stand-in/flags.ts';
import { stories } from '../../stand-in/story.ts';
import { leftPanel } from './api.ts';

/** A second panel, as the board game will bring one. */
function secondPanel(host: Host): void {
  const look = { logo: 'ui/chest', theme: themes.jungle, open() {} };
  showFeatureWidget(host.get(Session), { ...look, type: 'SNAKES' }, new Observable({ counter: '3/10', progress: 0.3 }));
  leftPanel({ type: 'SNAKE_AND_LADDER', icon: 'ui/gift', content() {} })(host.get(Session));
}

export default stories(
  { machine: 7, given: (player) => switchFor(player, { gb20MachinePanelMain: false }) },
  { widgets: {}, twoPanels: { opens: secondPanel } },
);
