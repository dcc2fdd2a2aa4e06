/** What the player says stands on the wall at once, and is there once, whatever becomes of the answer. */

import { clock } from '../../../runtime/clock.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { isRefusal } from '../../../runtime/server.ts';
import { type ClanVisit, showRefusal } from '../clans/api.ts';
import type { TextMessage, WallMessageModel } from './messages.ts';
import { type GettingWallMessageDto, WallServer } from './server.ts';
import type { WallViewModel } from './view-model.ts';

interface Said {
  readonly text: string;
  readonly stickerId: string;
}

/** On its way to the server, which gives it an id of its own. */
export const isDraft = ({ messageId }: Pick<WallMessageModel, 'messageId'>): boolean => messageId.startsWith('draft ');

export interface Sender {
  /** Answers false if it could not be sent; the player has read why. */
  say(said: Said): Promise<boolean>;
  /** The player's own may be told before their answer is there: they wait for it, so that none stands there twice. */
  holds(message: GettingWallMessageDto): boolean;
}

interface Wall {
  readonly visit: ClanVisit;
  readonly userId: string;
  readonly model: WallViewModel;
  /** Shows the player what they have just said. */
  readNewest(): Promise<void>;
  /** Adds what the server says. */
  receive(messages: readonly GettingWallMessageDto[]): Promise<unknown>;
}

export function sender(host: Host, { visit, userId, model, readNewest, receive }: Wall): Sender {
  const { clanId: wallId, role } = visit;
  let [count, sending] = [0, 0];
  const told: GettingWallMessageDto[] = [];

  function draft({ text, stickerId }: Said): WallMessageModel {
    const id = `draft ${++count}`;
    const userModel = { id: userId, name: '', role, avatarUrl: '' };
    const common = { id, messageId: id, channelName: 'CHAT', timestampMs: clock.now(), userModel };
    if (stickerId) return { ...common, kind: 'sticker', stickerId };
    return { ...common, kind: 'text', text, isSending: true } satisfies TextMessage;
  }

  return {
    async say(said) {
      const waiting = draft(said);
      sending++;
      model.addMessages([waiting]);
      host.start(readNewest);
      try {
        // It belongs to the session: it arrives even if the player leaves the page meanwhile.
        const answer = await host.wait(host.get(Session).ask(WallServer.send, { wallId, ...said }));
        model.replace(waiting.id, (message) => ({ ...message, messageId: answer.messageId }));
        await receive([answer]);
        return true;
      } catch (error) {
        model.remove(waiting.id);
        if (told.some(({ text, stickerId }) => text === said.text && stickerId === said.stickerId)) return true; // only the answer was lost
        if (!isRefusal(error)) throw error;
        await showRefusal(host, error.code); // such as that the player is no longer in the clan
        return false;
      } finally {
        sending--;
        if (sending === 0 && told.length > 0) host.start(() => receive(told.splice(0)));
      }
    },
    holds(message) {
      const isWaiting = sending > 0 && message.user?.userId === userId;
      if (isWaiting) told.push(message);
      return isWaiting;
    },
  };
}
