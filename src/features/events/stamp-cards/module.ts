import { featureModule, hasFlag } from '../../../framework/feature.ts';

export const stampCards = featureModule({
  name: 'StampCards',
  flags: [],
  steps: {
    InitializeStampCardsExtender: {
      critical: false,
      lobbyWaits: false,
      async run(session) {
        if (!hasFlag(session, 'stampCardMiniGame')) return;
        const { stampIndications } = await import('./state.ts');
        await session.get(stampIndications).updateBoardExpirations();
      },
    },
  },
  load: () => import('./index.ts'),
});
