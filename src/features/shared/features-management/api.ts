import { request, topic } from '../../../runtime/bus.ts';

export const FeaturesManagement = topic('GB.FeaturesManagement', {
  /** The features of a group that the operators have released for the player. */
  getFeatures: request<{ group: string }, readonly { readonly id: string }[]>('GetFeatures', []),
});
