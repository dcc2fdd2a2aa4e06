/** What the feed shows: each of the player's messages is one page. */

import { dynamicAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { list, text } from '../../../runtime/record.ts';
import { innerCircleAvailableSettings } from '../../../store/inner-circle/api.ts';
import type { InAppMessage } from '../../shared/in-app-messages/api.ts';

const kinds = { IMAGE: 'picture', IMAGE_WITH_BUNDLE: 'coins', VIDEO: 'video', DYNAMIC_CONTENT: 'content', OTHER: 'picture' } as const;

export interface NewsItem {
  readonly id: string;
  readonly message: InAppMessage;
  /** `words` has a headline beside its picture, `content` is drawn by the operators, the others are one large picture. */
  readonly kind: 'words' | 'picture' | 'coins' | 'video' | 'content';
  /** How long it stays before the feed moves on by itself. */
  readonly autoScrollTimeMs: number;
  readonly isInnerCircle: boolean;
  /** What the message's bundle brings. */
  readonly coins: number;
}

export function newsItem(message: InAppMessage, innerCircleNewsIds: readonly string[] = []): NewsItem {
  const told = kinds[message.contentType];
  const kind = told === 'content' && !message.assetId ? 'picture' : told;
  return {
    id: message.id,
    message,
    kind: kind === 'picture' && message.data.title ? 'words' : kind,
    autoScrollTimeMs: message.rotation * 1000,
    isInnerCircle: innerCircleNewsIds.includes(message.id),
    coins: message.coins,
  };
}

/** News that is reserved for members of the inner circle. Nobody else asks for them. */
export async function getInnerCircleNewsIds(host: Host): Promise<readonly string[]> {
  if (!host.get(innerCircleAvailableSettings).isAvailable) return [];
  const asset = await host.ask(dynamicAsset('newsFeedInnerCircleConfig')).catch(() => undefined);
  return asset?.object('newsIndication', { innerCircleNewsIds: list(text) })?.innerCircleNewsIds ?? [];
}
