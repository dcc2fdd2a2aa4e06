/** What the heroes tell others of their season. */

import { event, request, topic } from '../../../runtime/bus.ts';
import { perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { flag } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';

export interface HeroesFeatureState {
  readonly isFeatureActive: boolean;
}
export const GlimHeroes = topic('GB.GlimHeroes', {
  /** Asks for `featureStateUpdated`. */
  updateFeatureState: event('UpdateFeatureState'),
  featureStateUpdated: event<HeroesFeatureState>('FeatureStateUpdated'),
  /** The player has tapped the switch of the raised bet. */
  widgetSwitcherClicked: event('WidgetSwitcherClicked'),
  /** Answered when all hero coins that the player has gained lie in their tile: a machine waits before it opens something over them. */
  coinsShown: request('CoinsShown'),
});

const Kept = saved({ glimheroes_isFeatureTurnedOn: flag });

/** Whether the player wants the heroes' raised bet, in all machines of the season. */
export const isFeatureTurnedOn = perSession((session) => {
  const kept = session.get(Kept);
  const isOn = new Observable(kept.glimheroes_isFeatureTurnedOn);
  session.on(isOn.changed, (now) => void (kept.glimheroes_isFeatureTurnedOn = now));
  return isOn;
});
