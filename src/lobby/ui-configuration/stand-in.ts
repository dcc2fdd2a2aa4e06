import { keeps } from '../../stand-in/player.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { type UIConfiguration, UIConfigurationServer } from './configuration.ts';
import { usualSides } from './feature-icons.ts';

/** What the operators have laid out differently for a player. */
export const layoutOf = keeps('uiConfiguration', (): Partial<UIConfiguration> => ({}));

export const uiConfigurationStandIn = standIn(UIConfigurationServer, {
  getConfiguration: (player) => ({ bottomPanelSettings: usualSides, topPanelSettings: { buyButton: undefined }, ...layoutOf(player) }),
});
