import { featureModule, placeIn } from '../../../framework/feature.ts';

export const slotSnakes = featureModule({
  name: 'SlotSnakesAndLadders',
  flags: [],
  when: async (session) => Boolean(await placeIn(session, 'GAME')), // nobody meets a board before
  load: () => import('./index.ts'),
});
