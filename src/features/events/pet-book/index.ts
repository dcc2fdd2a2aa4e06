import { feature } from '../../../framework/feature.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { rulesPage } from '../../../framework/toolkit/info-pages.ts';
import type { Host } from '../../../runtime/host.ts';
import { shared } from '../../../runtime/turns.ts';
import { words } from '../../../runtime/words.ts';
import { InGameStore } from '../../in-machine/in-game-store/api.ts';
import { infoPages } from '../../shared/feature-info/api.ts';
import { PetBook } from './api.ts';
import { infoTag, PetBookPopup, playWithHero } from './book.ts';
import { collections } from './collections.ts';
import { bookConfiguration, componentOf } from './configuration.ts';
import { petCoin } from './theme.ts';

async function openBook(host: Host): Promise<void> {
  const map = await host.ask(PetBook.configuration);
  const book = map && bookConfiguration(map);
  const factory = book && componentOf(book, 'PetBookPopupFactory');
  if (!factory) return; // no season has a book now
  const isKnown = await covered(host, async (me) => {
    await me.wait(me.get(collections).refresh());
    return true;
  });
  if (!isKnown) return;
  const result = await host.show(PetBookPopup.with({ assets: factory.PetBookResourceTag }), book);
  if (result === 'STORE') host.publish(PetBook.openStore);
  if (typeof result === 'object') await playWithHero(host, result.hero);
}

export default feature({
  always: [
    (host) => {
      const open = shared(host, openBook);
      host.on(PetBook.open, () => void host.start(open));
      host.on(PetBook.openStore, () => host.publish(InGameStore.show));
    },
    infoPages(infoTag, (host) => [
      rulesPage(
        { icon: petCoin, text: words(host, 'petBook_rule1') },
        { icon: 'StoreModule/box-gold', text: words(host, 'petBook_rule2') },
        { icon: 'Heroes/Indication/hero_0', text: words(host, 'petBook_rule3') },
      ),
    ]),
  ],
});
