import { popup } from '../../../framework/popups/popup.ts';
import { closes, label } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { reader, text } from '../../../runtime/record.ts';
import { words } from '../../../runtime/words.ts';
import { orShowLater } from '../../../store/rewards/api.ts';
import { showWinningPopup } from '../../../store/winning/api.ts';
import { collections } from './collections.ts';
import { gridParts, petGrid, petPicture, setTitle } from './pet.ts';
import { type BookReward, PetBookServer, type PetSet } from './server.ts';

/** A component of the book that knows how to use some kind of reward. Nothing when none of its kind waits. */
interface RewardableComponent {
  tryApplyReward(host: Host, isSilent: boolean): Promise<boolean> | undefined;
}

/**
 * Uses what waits, one reward after the other, and looks anew after each that has changed the player's pets.
 * Answers whether there was any.
 */
export async function applyAllRewards(
  host: Host,
  rewardable: readonly RewardableComponent[],
  updateCollectionsSilent: () => Promise<boolean>,
  isSilent = false,
): Promise<boolean> {
  for (const component of rewardable) {
    const applying = component.tryApplyReward(host, isSilent);
    if (!applying) continue;
    if ((await host.wait(applying)) && (await host.wait(updateCollectionsSilent())))
      await applyAllRewards(host, rewardable, updateCollectionsSilent, isSilent);
    return true;
  }
  return false;
}

const WildCollection = { collectionSetName: text };
/** What we know of a reward; nothing for kinds that only the server understands. */
const infoOf = ({ rewardType, info }: BookReward) =>
  rewardType === 'WILD_COLLECTION' ? reader(WildCollection)(info, 'A wild collection') : undefined;

/** The player takes one of the pets that they lack. */
const WildPopup = popup(
  'PetBook/sceneWildCollection@.object',
  { ...gridParts, text: label('wildTxt'), close: closes('closeBtn', 'LATER') },
  async (view, { name, collections: pets }: PetSet, host) => {
    view.text.text = setTitle(host, name);
    const shown = petGrid(host, view, (pet, { id }: { readonly id: number }) => {
      pet.look.state = 'default';
      pet.art.picture = petPicture(name, id);
    });
    shown.show(pets.filter(({ count }) => count <= 0));
    return (await shown.next(host)).id;
  },
  { assets: 'pet_book' },
);

/** A card that stands for any that is missing. Whoever has put it off finds it at the next visit. */
export function wildCollection(): RewardableComponent {
  const putOff = new Set<string>();
  return {
    tryApplyReward(host, isSilent) {
      const { rewards, sets } = host.get(collections).value;
      const waiting = isSilent ? undefined : rewards.find((one) => one.rewardType === 'WILD_COLLECTION' && !putOff.has(one.guid));
      const incomplete = sets.filter((set) => set.collections.some(({ count }) => count <= 0));
      const set = waiting && (incomplete.find(({ name }) => name === infoOf(waiting)?.collectionSetName) ?? incomplete[0]);
      if (!set) return undefined;
      return (async () => {
        const petId = await host.show(WildPopup, set);
        if (typeof petId !== 'number') {
          putOff.add(waiting!.guid);
          return false;
        }
        const apply = (me: Host) => me.ask(PetBookServer.applyReward, { guid: waiting!.guid, petId });
        const { isApplied, rewards: won } = await orShowLater(host, apply, ({ rewards }) => rewards);
        if (won.length > 0) await showWinningPopup(host, { title: words(host, 'petBook_setFull'), skuLayout: won });
        return isApplied;
      })();
    },
  };
}
