import type { SceneNode } from '../../engine/nodes/node.ts';
import { hasFlag } from '../../framework/feature.ts';
import { busy } from '../../framework/popups/busy.ts';
import { popup } from '../../framework/popups/popup.ts';
import { offer } from '../../framework/screen/outlets.ts';
import { showErrorPopup } from '../../framework/toolkit/popups.ts';
import { button, closes, counted, holder } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { mapped } from '../../runtime/observable.ts';
import { logEvent } from '../../runtime/server.ts';
import { PiggyClubOutlet, PiggyStampCardsOutlet } from './api.ts';
import { piggyBank, updatePiggyInfo } from './bank.ts';
import { getPiggyById, isActive, optionsOf } from './model.ts';
import { remindOfExpiry, showPiggyInfo, showPromotions } from './notices.ts';
import { showShelf } from './shelf.ts';
import { showSinglePiggy } from './single-piggy.ts';
import { showTutorialOnce, showTutorial } from './tutorial.ts';

/** The two places that the shelf or a single piggy fills. */
export interface ArenaPlaces {
  readonly content: SceneNode;
  readonly side: SceneNode;
}
/** What the arena shows in them. */
export interface Display {
  /** Brings a piggy into sight and gives its icon. */
  iconOf(piggyId: string): Promise<SceneNode | undefined>;
  /** When it has nothing more to offer. */
  readonly done: Promise<unknown>;
}

const Arena = popup(
  'Piggy/Arena/scenePiggyArena@.object',
  {
    content: holder('piggiesHolder'),
    side: holder('sideHolder'),
    club: holder('clubHolder'),
    stampCards: holder('stampCardsHolder'),
    help: counted(button('infoBtn')),
    close: counted(closes('closeBtn', 'CLOSE')),
  },
  async (view, openInfoFor: string | undefined, host) => {
    const bank = host.get(piggyBank);
    const [first, second] = bank.value.piggies;
    const isSinglePiggy = first && !second && isActive(first) && !first.breakingLimitReached;
    const display = await (isSinglePiggy ? showSinglePiggy(host, view, first) : showShelf(host, view));
    if (!display) return 'CLOSE';
    host.on(view.help.tapped, () => showTutorial(host));

    host.start(async () => {
      if (hasFlag(host, 'ClubV2')) offer(host, PiggyClubOutlet, view.club);
      await showPromotions(host);
      await remindOfExpiry(host, display);
      await showTutorialOnce(host);
      // An action without data asks for the cards, whatever the id of their piggy is.
      const asked = getPiggyById(bank.value, openInfoFor) ?? bank.value.piggies.find((one) => one.type === openInfoFor && isActive(one));
      if (asked && isActive(asked)) host.start(() => showPiggyInfo(host, asked));
      offer(host, PiggyStampCardsOutlet, view.stampCards, mapped(bank, optionsOf));
    });
    await display.done;
    return 'CLOSE';
  },
);

export async function openArena(host: Host, openInfoFor?: string): Promise<void> {
  const hasPiggies = await busy(host, updatePiggyInfo);
  if (hasPiggies === undefined) return; // the player has been told why, or has left
  if (!hasPiggies) return showErrorPopup(host);
  const piggies = host.get(piggyBank).value.piggies.map(({ id }) => id);
  logEvent(host, 'PIGGY_BANK_ARENA_OPENED', { piggy_ids: piggies.join() });
  await host.show(Arena, openInfoFor);
}
