/** What residents say. They write as people do: short, friendly, and about what goes on. */

import { stickers } from './sticker-names.ts';

/**
 * Each line stands by itself, with no placeholder that a caller would have to fill.
 */
export const smallTalk = [
  'Two more spins and the chest is ours!',
  'Good luck tonight, everybody',
  'Who else is up for the pearl dive later?',
  'Just hit three scatters in a row. My tea went cold.',
  'One big win and I am off to bed. Promise.',
  'The lanterns machine is in a good mood today',
  'Well played this week, all of you!',
  'Anybody tried the new one in the hall?',
  'I always play the owls when it rains',
  'My lucky number is whatever wins next',
  'Coffee first, then free spins',
  'We are climbing! Look at those points',
  'Thanks for the card yesterday, you made my evening',
  'Quest done. The last island was a tough one',
  'Back from holiday. What have I missed?',
  'Lost 20, won 200. I call that a plan',
  'Can somebody explain the chests to me?',
  'At the end of the week they open, if we all play a little',
  'Night owls, say hoo!',
  'I will save my spare cards for you',
];

/** The first that fits; each has several answers. */
const answers: readonly (readonly [heard: RegExp, said: readonly string[]])[] = [
  [/\b(thank|thanks|thx|ty|cheers)\b/i, ['You are welcome!', 'Any time!', 'That is what we are here for']],
  [
    /\b(hi|hello|hey|hallo|moin|good (morning|evening|day))\b/i,
    ['Hello!', 'Hey, good to see you!', 'Hi there! How are the reels treating you?'],
  ],
  [/\b(card|cards|album)\b/i, ['Just ask for it here, somebody will have it', 'Let me look through my spare ones']],
  [/\b(chest|points)\b/i, ['Every spin counts!', 'We are close, keep going!']],
  [/\b(won|win|jackpot|big)\b/i, ['Wow, congratulations!', 'Nice one!', 'Leave some coins for us!']],
  [/\b(bye|night|later|tomorrow)\b/i, ['Sleep well!', 'See you tomorrow!']],
  [/\?\s*$/, ['Good question!', 'I would say yes', 'Ask the captain, they know everything']],
];
/**
 * For text in which no pattern finds anything, an empty one included.
 */
const others = ['Ha, so true', 'Same here!', 'I am with you', 'Sounds good to me', 'Right you are'];
/**
 * The order of `answers` decides when several patterns fit. "Thanks for the card" is answered as
 * thanks, since that entry stands before the one about cards, and "Who has a spare card?" gets an
 * answer about cards, because the question mark is tried last. The patterns have no `g` flag, so
 * `test` remembers nothing from one call to the next. The whole list is returned, never an empty
 * one, and the caller chooses from it.
 */
export const answersTo = (text: string): readonly string[] => answers.find(([heard]) => heard.test(text))?.[1] ?? others;

export const afterGift = ['There you go!', 'I had two of these. Enjoy!', 'For you!'];
/**
 * These are names of stickers, not text to be said. Their type is taken from the elements of
 * `stickers`, so a name has to be one that list admits.
 */
export const afterThanks: (typeof stickers)[number][] = ['folded-hands', 'red-heart', 'hugging-face'];
