import { calledFor, CallToAction } from '../../framework/user-actions.ts';
import { clock } from '../../runtime/clock.ts';
import { flag, moment, must, type Of, oneOf, text } from '../../runtime/record.ts';
import type { BonusType } from '../../runtime/server/kinds.ts';
import type { PageOption, PaymentPage } from '../pages/page.ts';
import type { Sku } from '../rewards/sku.ts';

export const tileSizes = ['STANDARD', 'LARGE', 'SMALL', 'BOOSTER'] as const;
export type TileSize = (typeof tileSizes)[number];

/** A picture, video or page of the operators with a call to action. */
export const UserMessage = {
  id: must(text),
  contentType: oneOf('IMAGE', 'VIDEO', 'DYNAMIC_CONTENT', 'PERSONAL_OFFER'),
  url: text,
  /** The dynamic asset that holds the pictures and texts of dynamic content. */
  assetId: text,
  /** 0 for never. */
  expiration: moment,
  /** Here or in the data. */
  isTimerEnabled: flag,
  data: { ...CallToAction, isTimerEnabled: flag },
};
export type UserMessage = Of<typeof UserMessage>;
export const actionOf = ({ data }: UserMessage) => calledFor(data);

export const TileArt = {
  /** The address of a picture in place of the coloured ground. */
  bgImageId: text,
  /** And in place of the heap. */
  mainIconId: text,
  ground: oneOf('blue', 'purple', 'pink', 'teal', 'gold'),
  /** The keys of texts, or the texts themselves. */
  title: text,
  badge: text,
  skin: oneOf('WITHOUT_BENEFIT_BOX', 'BENEFIT_BOX', 'FEATURED'),
};
export type TileArt = Of<typeof TileArt>;

interface Content {
  readonly dynamicArt: TileArt;
  readonly isAvailable: boolean;
}
export interface OptionContent extends Content {
  readonly type: 'PP_COINS' | 'PP_GEMS' | 'PP_BOOSTER' | 'OFFER';
  readonly page: PaymentPage;
  readonly option: PageOption;
  readonly paysWithBucks?: boolean;
  /** Lets the player say whether they want the lucky spin that comes with it. */
  readonly buyButtonMgap?: boolean;
  /** The player has it already, so it has no button. */
  readonly isBought?: boolean;
  /** Until then the booster that it sells is active. */
  readonly expireTimeBooster?: number;
  readonly offer?: {
    readonly offerId: string;
    readonly templateId: string;
    readonly endTime: number;
    readonly purchasesLeft: number | undefined;
  };
}
export interface InAppContent extends Content {
  readonly type: 'IN_APP';
  readonly message: UserMessage;
}
export interface StoreBonus {
  readonly time: number;
  /** Of its coins and gems together. */
  readonly amount: number;
  readonly bonusType: BonusType;
  readonly rewards: readonly Sku[];
  /** Of one that the server already holds for the player. */
  readonly bonusId?: string;
}
export interface BonusContent extends Content {
  readonly type: 'STORE_BONUS' | 'GEMS_STORE_BONUS';
  readonly bonus: StoreBonus;
}
export type TileContent = OptionContent | InAppContent | BonusContent;

/** A place in a grid. Several contents take turns in it. */
export interface Tile {
  readonly size: TileSize;
  readonly position: number;
  readonly contents: readonly TileContent[];
}

/** When a content leaves its tile. */
export const expirationOf = (content: TileContent): number =>
  ('message' in content ? content.message.expiration : 'option' in content && content.offer?.endTime) || Infinity;

/** The moment to which its timer counts, if it shows one. */
export function timerOf(content: TileContent): number | undefined {
  if ('bonus' in content) return undefined;
  const isTimed = !('message' in content) || content.message.isTimerEnabled || content.message.data.isTimerEnabled;
  const end = isTimed && ('message' in content ? content.message.expiration : (content.expireTimeBooster ?? content.offer?.endTime));
  return end && end > clock.now() ? end : undefined;
}

export function withoutExpired(tile: Tile | undefined): Tile | undefined {
  const contents = tile?.contents.filter((content) => expirationOf(content) > clock.now()) ?? [];
  return tile && contents.length > 0 ? { ...tile, contents } : undefined;
}

/** For log lines and the support. */
export function contentText(content: TileContent, position: number): string {
  return `PaymentPageTileContent(Type: ${content.type}, position: ${position}, info: ${infoOf(content)})`;
}
function infoOf(content: TileContent): string {
  if ('bonus' in content) return content.bonus.bonusType;
  if ('message' in content) return `PaymentPageInAppTileModel(InApp ID: ${content.message.id})`;
  const ids = `PP ID: ${content.page.pageId}, PP option ID: ${content.option.optionId}`;
  return content.type === 'PP_BOOSTER' ? `PaymentPageBoosterTileModel(${ids}, is active: ${timerOf(content) !== undefined})` : ids;
}
