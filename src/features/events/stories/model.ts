import type { PageOption } from '../../../store/pages/api.ts';
import type { ChoiceRecord, StoryCharacter, StoryStep } from './server.ts';

/** A choice for gems is for sale while it is locked, one for flames always. */
export const isPurchasable = ({ locked, conditionType }: Pick<ChoiceRecord, 'locked' | 'conditionType'>): boolean =>
  conditionType === 'FLAMES_PURCHASE' || (locked && conditionType === 'GEMS_PURCHASE');

/** In the currency of its kind. */
export const priceOf = (
  { conditionType, price }: Pick<ChoiceRecord, 'conditionType' | 'price'>,
  option?: Pick<PageOption, 'cost'>,
): number => (conditionType === 'FLAMES_PURCHASE' ? price : (option?.cost ?? 0));

/** Made for the player when they can't: only what is open to everybody. */
export function getFirstAvailableChoice({ question }: Pick<StoryStep, 'question'>): ChoiceRecord | undefined {
  const choices = question?.choices ?? [];
  return choices.find(({ isDefault }) => isDefault) ?? choices.find(({ locked }) => !locked);
}
/** A choice that costs something is never made without the player. */
export const canChooseFor = ({ locked, conditionType }: ChoiceRecord): boolean => !locked && conditionType !== 'FLAMES_PURCHASE';

export const getCharacter = ({ characters }: Pick<StoryStep, 'characters'>, id: string): StoryCharacter | undefined =>
  Object.hasOwn(characters, id) ? characters[id] : undefined;
export const getCharacterCustomizations = (step: Pick<StoryStep, 'characters'>, id: string): readonly string[] =>
  getCharacter(step, id)?.customizations ?? [];

/** With one way to go on there is nothing to ask. */
export const isRealQuestion = ({ question }: Pick<StoryStep, 'question'>): boolean => (question?.choices.length ?? 0) > 1;

type MissionStatus = 'ACTIVE' | 'INACTIVE' | 'UNKNOWN';
/** Spelt exactly so. */
export const missionStatusOf = (status: string): MissionStatus =>
  status === 'active' ? 'ACTIVE' : status === 'inactive' ? 'INACTIVE' : 'UNKNOWN';

/** By these names an asset has what belongs to a story: people and lines in that of the story, a choice in its own. */
export const artNames = {
  portrait: (characterId: string) => `character_${characterId}`,
  name: (characterId: string) => `name_${characterId}`,
  /** From 0. */
  line: (stepId: string, index: number) => `line_${stepId}_${index}`,
  question: (stepId: string) => `question_${stepId}`,
  choicePicture: 'picture',
  choiceText: 'text',
} as const;
