import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { openAlbum } from './album-screen.ts';
import { cardsOf } from './album.ts';
import { showCardInfo } from './card-info.ts';
import { GlimCards } from './contract.ts';
import { loadAlbum, summary } from './store.ts';

export default feature({
  always: [
    answer(GlimCards, {
      open: openAlbum,
      summary, // whoever finds that albums can be opened asks for it at once
      showCardInfo: async (host, { albumId, cardId }) => showCardInfo(host, { cards: cardsOf(await loadAlbum(host, albumId)), cardId }),
    }),
  ],
});
