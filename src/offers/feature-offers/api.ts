import { request, topic } from '../../runtime/bus.ts';

export const FeatureOffers = topic('GB.FeatureOffers', {
  trigger: request<{ kind: string; feature: string }>('TriggerFeatureOffer'),
});
