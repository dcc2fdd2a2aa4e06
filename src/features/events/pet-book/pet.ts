import type { SceneNode } from '../../../engine/nodes/node.ts';
import { type Rows, rows } from '../../../framework/views/rows.ts';
import { button, holder, picture, sceneView, states, type View } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { findWords, words } from '../../../runtime/words.ts';
import { sceneStates } from './collections.ts';

const PetView = sceneView('PetBook/scenePet.object', {
  look: states('petItem', ...Object.values(sceneStates)),
  open: button('petBtn'),
  art: picture('petArt', 'fit'),
});
/** The cards of the boxes in which they come. */
export const petPicture = (setName: string, id: number): string => `StoreModule/card-${setName}-${id}`;
export const setTitle = (host: Host, name: string): string => findWords(host, `petBook_set_${name}`) ?? words(host, 'petBook_set');

export const gridParts = { upperPets: holder('upperPets'), lowerPets: holder('lowerPets') };
interface ShownPet {
  readonly id: number;
}
type Grid<T extends ShownPet> = Pick<Rows<T, (typeof PetView)['parts']>, 'show'> & { readonly next: (host: Host) => Promise<T> };

/** Two lines of three pets. */
export function petGrid<T extends ShownPet>(
  host: Host,
  { upperPets, lowerPets }: { readonly upperPets: SceneNode; readonly lowerPets: SceneNode },
  fill: (pet: View<(typeof PetView)['parts']>, item: T) => void,
): Grid<T> {
  const [upper, lower] = [upperPets, lowerPets].map((line) => rows(host, line, PetView, fill)) as [Rows<T, any>, Rows<T, any>];
  return {
    show(items) {
      upper.show(items.slice(0, 3));
      lower.show(items.slice(3));
    },
    /** The one that the player taps. */
    next: async (me) => (await me.choice({ upper: upper.tapped, lower: lower.tapped }))[1][1],
  };
}
