/** Founds a clan, or changes the player's own: name and description, crest, rules, a last look. */

import { Game } from '../../../engine/game/game.ts';
import { stayAboveKeyboard } from '../../../framework/popups/above-keyboard.ts';
import { GenericErrorPopup } from '../../../framework/popups/generic-error.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { rows } from '../../../framework/views/rows.ts';
import { button, closes, counted, field, holder, label, list, picture, sceneView, states } from '../../../framework/views/view.ts';
import { Loyalty, type Tier, tierIcon, tiers, tierStates } from '../../../offers/loyalty/api.ts';
import { isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { Observable } from '../../../runtime/observable.ts';
import { logEvent } from '../../../runtime/server.ts';
import { words } from '../../../runtime/words.ts';
import { logoIn, logosOrNone } from './assets.ts';
import {
  type ClanCreateStep,
  creationSettings,
  getNextStep,
  getNextTier,
  getPreviousStep,
  getPreviousTier,
  numberOf,
  tierNumbered,
} from './creation.ts';
import type { ClanLogoModel, ClanModel, ClansLogoModel } from './records.ts';
import { orRefused } from './refusals.ts';
import { type ClanProfile, ClansServer, clanTypeOf, clanTypes } from './server.ts';
import { changeClan, modelOf } from './service.ts';

const log = logger('ClansService', Category.FEATURE);

/**
 * Used for the counters alone; the fields get their limit in the scene.
 */
const { MAX_NAME_CHARACTERS_LIMIT: longestName, MAX_DESCRIPTION_CHARACTERS_LIMIT: longestText } = creationSettings;
/**
 * Counted without the spaces around the name: " ab " has two characters, and Next stays disabled.
 */
const shortestName = 3;

const Crest = sceneView('Clans/Create/sceneCrest.object', {
  choose: button('crestBtn'),
  picture: picture('crestPicture', 'fit'),
  look: states('crestLook', 'other', 'chosen'),
});

interface Creation {
  /** One that is changed. */
  readonly clan: ClanModel | undefined;
  /**
   * May be empty when a clan is changed, but not when one is founded: `createOrEditClan` turns
   * back before that.
   */
  readonly logos: ClansLogoModel;
  /** The player's own: they can't ask for more. */
  readonly maxTier: Tier;
}

/**
 * Answers the clan as the server returns it, or `CLOSED` when the player leaves. Fields and
 * observables hold the choices for as long as the popup is open, so going back and forth between
 * the steps loses nothing.
 */
const CreatePopup = popup(
  ({ clan }: Creation) => `Clans/Create/sceneClans${clan ? 'Edit' : 'Create'}@.object`,
  {
    root: states('clansCreate', 'Show'),
    steps: states('createSteps', 'PROFILE', 'LOGO', 'SETTINGS', 'OVERVIEW'),
    crest: picture('createCrest', 'fit'),
    title: label('createNameTxt'),
    name: field('nameField'),
    nameCount: label('nameCountTxt'),
    nameDone: button('nameDoneBtn'),
    description: field('descriptionField'),
    descriptionCount: label('descriptionCountTxt'),
    descriptionDone: button('descriptionDoneBtn'),
    rule: label('createRuleTxt'),
    logos: list('placeItem'),
    PUBLIC: button('typePUBLIC'),
    PRIVATE: button('typePRIVATE'),
    CLOSED: button('typeCLOSED'),
    lookPUBLIC: states('lookPUBLIC', 'off', 'on'),
    lookPRIVATE: states('lookPRIVATE', 'off', 'on'),
    lookCLOSED: states('lookCLOSED', 'off', 'on'),
    typeTip: holder('crewTypeTooltip'),
    openTypeTip: button('crewTypeTooltipBtn'),
    closeTypeTip: button('closeCrewTypeTooltipBtn'),
    tier: label('tierTxt'),
    tierMedal: picture('tierMedal', 'fit'),
    tierBack: counted(button('tierBackBtn')),
    tierNext: counted(button('tierNextBtn')),
    tierTip: holder('tierTooltip'),
    openTierTip: button('tierSelectTooltipBtn'),
    closeTierTip: button('closeTierTooltipBtn'),
    about: holder('overviewAbout'),
    aboutText: label('overviewAboutTxt'),
    typeText: label('overviewTypeTxt'),
    leastTier: label('overviewTierTxt'),
    leastMedal: picture('overviewMedal', 'fit'),
    back: counted(button('backBtn')),
    next: counted(button('continueBtn')),
    create: counted(button('createCrewBtn')),
    backClose: counted(closes('backCloseBtn', 'CLOSED')),
    close: counted(closes('closeBtn', 'CLOSED')),
  },
  async (view, { clan, logos, maxTier }: Creation, host) => {
    const step = new Observable<ClanCreateStep>(creationSettings.steps[0]);
    // What the player leaves alone goes back as it came, also where this version doesn't know it.
    const avatarId = new Observable(clan?.avatarId ?? logos.items[0]?.id ?? '');
    // A plain string, since the server's type may be none of `clanTypes`. No button is lit then,
    // and the value stays until the player taps one.
    const type = new Observable<string>(clan?.type ?? 'PUBLIC');
    // Kept as the programme's number and not as a tier, because the way back isn't exact: 0 shows
    // as the first tier, whose number is 1. A clan that asks for 0 thus still sends 0 if the
    // arrows aren't touched.
    const minTierToJoin = new Observable(clan?.minTierToJoin ?? numberOf(tiers[0]!));

    // Reads everything afresh at each call, so that what is previewed, moderated and sent is
    // always the current state.
    const draft = (): ClanProfile => ({
      name: view.name.text.trim(),
      description: view.description.text.trim(),
      avatarId: avatarId.value,
      type: type.value,
      minTierToJoin: minTierToJoin.value,
    });
    // Runs after typing and after a change of step, and so also takes away an earlier refusal. The
    // counters take the text as typed, with its spaces, because that is what the field limits; the
    // length for Next is that of the trimmed name.
    const showButtons = () => {
      const { name } = draft();
      view.title.text = name || words(host, 'clans_create_unnamed');
      view.nameCount.text = `${view.name.text.length}/${longestName}`;
      view.descriptionCount.text = `${view.description.text.length}/${longestText}`;
      view.back.visible = step.value !== creationSettings.steps[0];
      // Cancel takes the place of Back on the first step, where there is nothing to go back to.
      view.backClose.visible = !view.back.visible;
      view.next.visible = step.value !== 'OVERVIEW';
      view.create.visible = step.value === 'OVERVIEW';
      view.next.enabled = name.length >= shortestName;
      view.rule.text = '';
    };

    stayAboveKeyboard(host, view.root, view.name, view.description);
    for (const [text, done, value] of [
      [view.name, view.nameDone, clan?.name],
      [view.description, view.descriptionDone, clan?.description],
    ] as const) {
      // Filled before the listener is added; the counters get their first values from the watch on
      // `step` below.
      text.text = value ?? '';
      host.on(text.changed, showButtons);
      done.visible = false;
      // A touch beside the field ends the typing by itself.
      host.on(host.get(Game).keyboard.covered, (units) => void (done.visible = units > 0));
    }

    // All rows watch the one `avatarId`, so choosing a crest also takes the mark from the one
    // before. If the clan's crest isn't in the list, no row is marked.
    const crests = rows(host, view.logos, Crest, (row, crest: ClanLogoModel, me) => {
      row.picture.picture = crest.mediumLogoUrl;
      avatarId.watch(me, (id) => (row.look.state = id === crest.id ? 'chosen' : 'other'));
    });
    crests.show(logos.items);
    host.on(crests.tapped, ([, crest]) => void (avatarId.value = crest.id));
    avatarId.watch(host, (id) => (view.crest.picture = logoIn(logos, id).bigLogoUrl));

    for (const one of clanTypes) {
      host.on(view[one].tapped, () => void (type.value = one));
      type.watch(host, (now) => (view[`look${one}`].state = now === one ? 'on' : 'off'));
    }
    const tier = () => tierNumbered(minTierToJoin.value);
    // From number to tier, to its neighbour and back to a number. If the player's own tier is the
    // third, 2 becomes 3, and there the arrow is disabled because the next tier would be the same
    // again.
    host.on(view.tierNext.tapped, () => void (minTierToJoin.value = numberOf(getNextTier(tier(), maxTier))));
    host.on(view.tierBack.tapped, () => void (minTierToJoin.value = numberOf(getPreviousTier(tier()))));
    // Sets the medals of the settings and of the overview together, so the two can't differ.
    minTierToJoin.watch(host, () => {
      const now = tier();
      view.tier.text = words(host, `profile_tier_${now}`);
      view.tierMedal.picture = view.leastMedal.picture = tierIcon(host, tierStates[now]);
      view.tierBack.enabled = getPreviousTier(now) !== now;
      view.tierNext.enabled = getNextTier(now, maxTier) !== now;
    });
    for (const [tip, open, close] of [
      [view.typeTip, view.openTypeTip, view.closeTypeTip],
      [view.tierTip, view.openTierTip, view.closeTierTip],
    ] as const) {
      tip.visible = false;
      // Both buttons toggle, so the help button also closes a tip that it has opened.
      for (const toggle of [open, close]) host.on(toggle.tapped, () => void (tip.visible = !tip.visible));
    }

    view.root.state = 'Show';
    step.watch(host, (now) => {
      // `SUBMIT` has no state in the scene, so the overview stays in view during the request.
      if (now !== 'SUBMIT') view.steps.state = now;
      // Filled at every step and not while typing: the overview is another page than the fields,
      // so a change of step always lies between.
      view.aboutText.text = draft().description;
      view.about.visible = draft().description !== '';
      view.typeText.text = words(host, `clans_type_${clanTypeOf(type.value)}`);
      view.leastTier.text = words(host, 'clans_from_tier', words(host, `profile_tier_${tier()}`));
      showButtons();
      logEvent(host, 'CLAN_CREATE_STEP', { step: now, is_edit: clan !== undefined });
    });
    host.on(view.back.tapped, () => void (step.value = getPreviousStep(step.value)));
    host.on(view.next.tapped, async () => {
      const { name, description } = draft();
      // Only leaving `PROFILE` asks the server, since the other steps have no free text. The
      // outcome has three cases: true goes on, false shows the rule, and undefined, when
      // `orRefused` brought no answer, leaves the player on the step without that text.
      const isShown =
        step.value !== 'PROFILE' ||
        (await orRefused(host, (me) => me.ask(ClansServer.moderate, { content: { parts: [name, description] } })))?.isAllowed;
      if (isShown) step.value = getNextStep(step.value);
      else if (isShown === false) view.rule.text = words(host, 'clans_error_TEXT_IS_REFUSED');
    });

    // One round for each attempt. Taps on the button are awaited only at the top, so a second one
    // during a request doesn't send the clan twice. After a failure the entries are still there,
    // and the player goes through the steps again from `PROFILE`.
    for (;;) {
      await host.next(view.create.tapped);
      step.value = 'SUBMIT';
      const method = clan ? ClansServer.update : ClansServer.create;
      const answer = await orRefused(host, (me) => changeClan(me, method, draft()));
      if (answer) return modelOf(host, answer);
      log.error('Clans: CreateOrUpdateClan request returned error');
      step.value = 'PROFILE'; // most often it is the name
    }
  },
);

/** Answers whether the player has gone through with it. */
export async function createOrEditClan(host: Host, clan?: ClanModel): Promise<boolean> {
  const creation = await covered(host, async (me): Promise<Creation> => {
    // Asked for side by side, as neither needs the other. Where no feature serves the social
    // status, the first tier is the highest that the player can ask for.
    const [logos, maxTier] = await Promise.all([
      logosOrNone(me),
      isServed(me, Loyalty.socialStatus) ? me.ask(Loyalty.socialStatus) : tiers[0]!,
    ]);
    return { clan, logos, maxTier };
  });
  // A clan that is changed already has its crest, which `avatarId` keeps, so an empty list doesn't
  // stop that.
  if (creation && !clan && creation.logos.items.length === 0) {
    await host.show(GenericErrorPopup); // no clan can be founded without a crest
    return false;
  }
  const result = creation && (await host.show(CreatePopup.with({ showing: { fadeCoefficient: 0.93, snapshot: true } }), creation)); // the search below is as large
  // Success is a clan, thus an object. `CLOSED` is a string, and without `creation` the result is
  // undefined, so both give false.
  return typeof result === 'object';
}
