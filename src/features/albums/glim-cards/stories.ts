/*
 * Sets up scenes of the album, its cards and its packs, by name. In a scene, given prepares the
 * player's data on the server's side, opens asks the client for a view, happens lets something
 * occur to the player meanwhile, taps names what to press, and sees names what must show up in the
 * end. Cards are picked by their position in the album or by arithmetic on their ids, never by
 * chance, so a scene is the same at each run. The positions take a set to be ten cards.
 */
import { skipTutorial } from '../../../framework/tutorial/progress.ts';
import { Tabs } from '../../../lobby/tabs/api.ts';
import { clock } from '../../../runtime/clock.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { hours } from '../../../stand-in/time.ts';
import { heldBonuses, settleBonus } from '../../../store/user-bonuses/stand-in.ts';
import { giveWildCard } from '../wild-cards/stand-in.ts';
import { albumsOf, giveCards, lockFoil, sendCards } from './collection.stand-in.ts';
import { GlimCards } from './contract.ts';
import { giveChoice, givePackage } from './packs.stand-in.ts';
import { packTutorial } from './packs.ts';
import { cardsIn, cardWith, currentAlbum, evolvingCard, oldAlbum } from './seasons.stand-in.ts';

/**
 * Shared by scenes that spread it and add what the player holds. The tutorial has to be skipped
 * before the packs open, or it could come in the way of the buttons to tap.
 */
const openPacks = {
  async opens(host) {
    await skipTutorial(host, packTutorial, 'Local');
    await host.ask(GlimCards.openPacks, { triggerSource: 'STORY' });
  },
} satisfies Parameters<typeof stories>[0];

/**
 * Leaves gaps in both albums, so that owned and missing cards can be seen side by side. Ids that
 * end in 4 or leave 1 when divided by 7 are missing: 14 and 15 are, 16 is there. That gives about
 * three quarters of the cards.
 */
function halfFull(player: Player): void {
  for (const albumId of [currentAlbum(), oldAlbum])
    giveCards(
      player,
      cardsIn(albumId).filter(({ id }) => id % 10 !== 4 && id % 7 !== 1),
      { triggerType: 'STORY' },
    );
  // Added to the emptied shelf, so the player has two packs to open.
  for (const kind of ['BRONZE', 'GOLD'] as const) givePackage(player, kind, 'STORY');
}

/**
 * The first argument holds for all scenes: no packs, and a free one that never comes due. It has
 * to be applied before a scene's own given, or it would wipe the packs given there.
 */
export default stories(
  { isAlone: true, given: (player) => void Object.assign(albumsOf(player), { packages: [], freePackageAt: Infinity }) },
  {
    album: { opens: (host) => host.ask(GlimCards.open, { source: 'GALLERY' }), given: halfFull, sees: 'countTxt' },
    'a full set': {
      opens: (host) => host.ask(GlimCards.open, { source: 'GALLERY', setId: cardsIn(currentAlbum())[10]!.setId }),
      // Positions 0 to 23 cover 10 to 19, the set that is opened, and leave the set behind it
      // begun but unfinished.
      given: (player) => void giveCards(player, cardsIn(currentAlbum()).slice(0, 24), { triggerType: 'STORY' }),
      sees: 'countTxt',
    },
    'a full set whose foil is locked': {
      opens: (host) => host.ask(GlimCards.open, { source: 'GALLERY', setId: cardsIn(currentAlbum())[10]!.setId }),
      given(player) {
        // Fills just the set that is opened. The lock must name that same set, or its tooltip
        // would have nothing to tell.
        giveCards(player, cardsIn(currentAlbum()).slice(10, 20), { triggerType: 'STORY' });
        lockFoil(player, cardsIn(currentAlbum())[10]!.setId);
      },
      taps: ['btnTooltip'],
      sees: 'countTxt',
    },
    'its cards on foil': {
      opens: (host) => host.ask(GlimCards.open, { source: 'GALLERY', setId: cardsIn(currentAlbum())[10]!.setId }),
      given: (player) => {
        // The shiny copies come on top of the usual gaps. A card with the id 15 is missing from
        // halfFull but divisible by 3, so it comes as a shiny one alone.
        halfFull(player);
        giveCards(
          player,
          cardsIn(currentAlbum())
            .filter(({ id }) => id % 3 === 0)
            .map((card) => ({ ...card, isShiny: true })),
          { triggerType: 'STORY' },
        );
      },
      taps: ['evolutionModeBtn'],
      sees: 'countTxt',
    },
    'the sets of the clan': {
      opens: (host) => host.ask(GlimCards.open, { source: 'GALLERY' }),
      given: halfFull,
      taps: ['clanFilterBtn'],
      sees: 'countTxt',
    },
    'its cover': {
      opens: (host) => host.ask(GlimCards.open, { source: 'EVOLUTION_ALBUM_INTRO' }),
      given: halfFull,
      sees: 'albumNameTxt',
    },
    'its tab': {
      opens: (host) => host.publish(Tabs.forceOpen, { type: 'GLIM_CARDS', staysOpen: true }),
      given: halfFull,
      sees: 'tabAlbumTxt',
    },
    'the old album': {
      opens: (host) => host.ask(GlimCards.open, { source: 'STORY', albumId: oldAlbum, setId: cardsIn(oldAlbum)[10]!.setId }),
      given: halfFull,
      sees: 'countTxt',
    },
    'one card': {
      opens: (host) => host.ask(GlimCards.showCardInfo, { albumId: currentAlbum(), cardId: cardsIn(currentAlbum())[7]!.id }),
      given: halfFull,
      sees: 'cardFront',
    },
    'a card that grows': {
      opens: (host) => host.ask(GlimCards.showCardInfo, { albumId: currentAlbum(), cardId: evolvingCard(currentAlbum())! }),
      // Three copies of one card, which the server's side counts as three of its parts. The
      // current album must have an evolving card, as its id is used without a check.
      given(player) {
        const card = cardWith(evolvingCard(currentAlbum())!);
        giveCards(player, [card, card, card], { triggerType: 'STORY' });
      },
      sees: 'evolutionTxt',
    },
    'one old card': {
      opens: (host) => host.ask(GlimCards.showCardInfo, { albumId: oldAlbum, cardId: cardsIn(oldAlbum)[5]!.id }),
      given: halfFull,
      sees: 'numberTxt',
    },
    'the story of an old card': {
      opens: (host) => host.ask(GlimCards.showCardInfo, { albumId: oldAlbum, cardId: cardsIn(oldAlbum)[5]!.id }),
      given: halfFull,
      taps: ['infoBtn'],
      sees: 'informationTxt',
    },
    'a missing ace': {
      // No cards are given here, so the ace at position 9 is missing and the view tells how to get
      // it.
      opens: (host) => host.ask(GlimCards.showCardInfo, { albumId: oldAlbum, cardId: cardsIn(oldAlbum)[9]!.id }),
      sees: 'aceHowToTxt',
    },
    'a pack of their choice': {
      opens: (host) => host.ask(GlimCards.open, { source: 'STORY', postAction: 'CHOOSE_PACKAGE' }),
      // Without an open choice the server's side would offer no games to choose for.
      given: (player) => void giveChoice(player),
      sees: 'allStarSummerBtn',
      isInRoom: true,
    },
    'packs on the shelf': {
      ...openPacks,
      given: (player) => (['BRONZE', 'SILVER', 'GOLD', 'SHINY'] as const).forEach((kind) => givePackage(player, kind, 'STORY')),
      sees: 'openBtn',
    },
    'wild cards among the packs': {
      ...openPacks,
      // The gold card gets a time five hours from now, the shiny one none, so the shelf has a wild
      // card with a timer beside one without.
      given(player) {
        giveWildCard(player, 'gold', clock.now() + hours(5));
        giveWildCard(player, 'shiny');
        givePackage(player, 'SILVER', 'STORY');
      },
      sees: 'timerTxt',
    },
    'the first packs': {
      // Doesn't spread openPacks, because that would skip the tutorial which belongs to the first
      // packs.
      opens: (host) => host.ask(GlimCards.openPacks, { triggerSource: 'STORY' }),
      given: (player) => givePackage(player, 'GOLD', 'STORY'),
      sees: 'packsHolder',
    },
    'a gold pack': { ...openPacks, given: (player) => givePackage(player, 'GOLD', 'STORY'), taps: ['openBtn', 'packBtn'], sees: 'okBtn' },
    'a shiny card': { ...openPacks, given: (player) => givePackage(player, 'SHINY', 'STORY'), taps: ['openBtn', 'packBtn'], sees: 'okBtn' },
    'cards from a spin': {
      // Nothing is opened by hand: the view has to come up by itself when the cards arrive. The
      // same goes for the scenes below with an empty opens.
      opens() {},
      happens: (player) => sendCards(player, cardsIn(currentAlbum()).slice(4, 10), 'SPIN'),
      sees: 'okBtn',
    },
    'cards of the old album': {
      opens() {},
      happens: (player) => sendCards(player, cardsIn(oldAlbum).slice(12, 15), 'SPIN'),
      sees: 'okBtn',
    },
    'a set is complete': {
      opens() {},
      // Nine cards, positions 20 to 28, are there beforehand; the one at 29 then completes the
      // set.
      given: (player) => giveCards(player, cardsIn(currentAlbum()).slice(20, 29), { triggerType: 'STORY' }),
      happens: (player) => sendCards(player, cardsIn(currentAlbum()).slice(29, 30), 'SPIN'),
      taps: ['okBtn'],
      sees: 'finishAnim',
    },
    'three sets at once': {
      opens() {},
      // Holds back one card of a set, the one whose id ends in 10: 310 % 100 is 10, so it is
      // missing, while 309 is given. Sending three of these together completes three sets at once,
      // and further sets stay one card short.
      given: (player) =>
        giveCards(
          player,
          cardsIn(currentAlbum()).filter(({ id }) => id % 100 !== 10),
          { triggerType: 'STORY' },
        ),
      happens: (player) =>
        sendCards(
          player,
          cardsIn(currentAlbum())
            .filter(({ id }) => id % 100 === 10)
            .slice(0, 3),
          'MISSION',
        ),
      taps: ['okBtn'],
      sees: 'finishAnim',
    },
    'an album is complete': {
      opens() {},
      given(player) {
        // All but the last card, which completes sets on the way. Their bonuses are settled right
        // here, so that they don't mix with what the last card brings.
        giveCards(player, cardsIn(currentAlbum()).slice(0, -1), { triggerType: 'STORY' });
        for (const { bonusId } of heldBonuses(player, 'COLLECTIBLES_SET')) settleBonus(player, bonusId);
      },
      happens: (player) => sendCards(player, cardsIn(currentAlbum()).slice(-1), 'MISSION'),
      taps: ['okBtn', 'checkBtn'],
      sees: 'finishAnim',
    },
    'an ace': {
      opens() {},
      // Positions 0 to 14, then the ace at 19. Cards 15 to 18 stay missing, so the ace doesn't
      // complete its set and no celebration follows.
      given: (player) => giveCards(player, cardsIn(oldAlbum).slice(0, 15), { triggerType: 'STORY' }),
      happens: (player) => sendCards(player, cardsIn(oldAlbum).slice(19, 20), 'MISSION'),
      taps: ['okBtn'],
      sees: 'countTxt',
    },
    'a shiny set opens': {
      opens() {},
      // The flag is set for this player before the album's last card comes.
      given: (player) => switchFor(player, { unlockShinySets: true }),
      happens: (player) => giveCards(player, cardsIn(currentAlbum()).slice(-1), { triggerType: 'STORY' }),
      sees: 'headLineTxt',
    },
    rules: { opens: (host) => host.ask(GlimCards.showRules, {}), sees: 'ruleTxt' },
  },
);
