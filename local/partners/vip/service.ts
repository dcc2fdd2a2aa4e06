/** The VIPs' host: she knows the player, and answers at once. */
import { chatOf, unreadOf } from '../../../src/features/app/vip-chat/stand-in.ts';
import { clock } from '../../../src/runtime/clock.ts';
import { commas } from '../../../src/runtime/words.ts';
import { isOn } from '../../../src/stand-in/flags.ts';
import type { Player } from '../../../src/stand-in/player.ts';
import type { Game } from '../../server/game.ts';
import { Denied, type Fields } from '../../server/request.ts';
import { saidIn, write } from '../conversation.ts';
import type { Service } from '../server.ts';

/** The first that fits what the player has written. */
const answers: readonly (readonly [about: RegExp, answer: (player: Player) => string])[] = [
  [/machine|slot|new|play/i, ({ level }) => `On level ${level} I would try the machines with a jackpot: raise the bet slowly, and stay for the free spins.`],
  [/coin|balance|bonus|gift/i, ({ coins }) => `You have ${commas(coins)} coins at this moment. The chest in the lower bar fills while we talk; don't forget it!`],
  [/thank|bye|great/i, () => 'Always a pleasure. Good luck at the reels!'],
  [/./s, () => 'I have noted it and will see to it myself. As soon as there is news you will find it here.'],
]; // prettier-ignore

const chat =
  (work: (player: Player, fields: Fields) => object) =>
  (game: Game, fields: Fields): Promise<string> =>
    game.change(game.playerOf({ sessionId: String(fields['sessionToken']) }), 'VIP chat', (player) => {
      if (!isOn(player, 'VipChat')) throw new Denied(403, 'The chat is for VIPs.');
      return work(player, fields);
    });

/** Whoever sees the messages has read them. */
function read(player: Player): object {
  const own = chatOf(player);
  own.readAt = clock.now();
  return { name: player.name, messages: saidIn(own.messages) };
}

export const vipService: Service = {
  'vip-chat/public/v1/players/me/chats': chat((player) => ({ unread: { messagesCount: unreadOf(player) } })),
  messages: chat(read),
  write: chat((player, { text }) => {
    const [, answer] = answers.find(([about]) => about.test(String(text))) ?? answers.at(-1)!;
    write(chatOf(player).messages, text, answer(player));
    return read(player);
  }),
};
