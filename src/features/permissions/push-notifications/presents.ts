/** Presents that pushes have brought. Their tokens come only once, so they are kept until the server has answered. */

import type { Host } from '../../../runtime/host.ts';
import { text } from '../../../runtime/record.ts';
import { savedOnDevice } from '../../../runtime/settings.ts';

/** With spaces between them. The scripts before the game write here, too: the player may still have to log in. */
const Presents = savedOnDevice({ PushCouponTokens: text });

export const presentTokens = (host: Host): string[] => host.get(Presents).PushCouponTokens.split(' ').filter(Boolean);
const save = (host: Host, tokens: Iterable<string>) => void (host.get(Presents).PushCouponTokens = [...tokens].join(' '));

export const keepPresent = (host: Host, token: string): void => save(host, new Set([...presentTokens(host), token]));
export const forgetPresent = (host: Host, token: string): void =>
  save(
    host,
    presentTokens(host).filter((kept) => kept !== token),
  );
