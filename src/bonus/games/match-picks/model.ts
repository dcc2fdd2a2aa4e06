import { num, type Of, reader } from '../../../runtime/record.ts';
import type { Play, Preview } from '../../api.ts';
import { infoOf } from '../../machine-kit/bonus-game.ts';

export interface FeatureItem {
  readonly id: number;
  readonly featureId: number;
  readonly selected: boolean;
}
type Items = Of<typeof Play>['selectedItems'];
const featureItemsIn = (items: Items): FeatureItem[] =>
  items.map(({ itemId: id, info: { feature, selected } }) => ({ id, featureId: Number(feature), selected }));

const readHoneypot = reader({ honeypotReward: num });

type Answer = Pick<Of<typeof Play>, 'selectedItems' | 'combinations' | 'info'> & Partial<Pick<Of<typeof Preview>, 'items'>>;
/** Some servers tell a player who comes back what they have opened only among all items. */
const openedIn = ({ selectedItems, items = [] }: Answer): Items =>
  selectedItems.length > 0 ? selectedItems : items.filter(({ info }) => info.selected);

/** The board: what lies open, and what each feature is worth. */
export function featuresIn(answer: Answer) {
  const { seed: averageBet, totalWin } = infoOf(answer);
  const featureItems = featureItemsIn(openedIn(answer));
  /** By feature: the jackpot, and then multipliers of the bet. */
  const currentRewards: number[] = [];
  for (const { info, rewards } of answer.combinations) currentRewards[info.featureId] = rewards[0]?.value ?? 0;
  return {
    averageBet,
    currentRewards,
    featureItems,
    /** The last one that the player has opened. */
    selectedItem: featureItems.findLast(({ selected }) => selected),
    /** Bets that the jackpot has gathered on top. */
    honeypotReward: readHoneypot(answer.info).honeypotReward,
    totalWin,
  };
}
export type Features = ReturnType<typeof featuresIn>;

/** Reads one game from its preview on. An answer may tell only what it has opened, so the rest is remembered. */
export function boardReader() {
  let known: readonly FeatureItem[] = [];
  const read = (answer: Answer, before: readonly FeatureItem[]): Features => {
    const features = featuresIn(answer);
    const told = new Set(features.featureItems.map(({ id }) => id));
    const featureItems = [...before.filter(({ id }) => !told.has(id)), ...features.featureItems];
    known = featureItems;
    return { ...features, featureItems };
  };
  return { preview: (answer: Answer) => read(answer, []), play: (answer: Answer) => read(answer, known) };
}

/** The feature under each item while the player may look at them; after that they change places. */
export const availableFeaturesIn = ({ items }: Pick<Of<typeof Preview>, 'items'>): number[] =>
  featureItemsIn(items).map(({ featureId }) => featureId);

/** A feature without a reward wins nothing. */
export const wonMultiplier = ({
  currentRewards,
  selectedItem,
}: Pick<Features, 'currentRewards'> & { readonly selectedItem: { readonly featureId: number } | undefined }): number =>
  currentRewards[selectedItem?.featureId ?? -1] ?? 0;
