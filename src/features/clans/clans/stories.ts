import { AboveBetPanelEvents } from '../../../machine/above-bet-panel/api.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { residents } from '../../../stand-in/residents.ts';
import { stories } from '../../../stand-in/story.ts';
import { askToJoin, clans } from './clans.stand-in.ts';
import { Clans } from './contract.ts';
import { joinStoryClan, leadStoryClan } from './story-clan.stand-in.ts';

const join = (name: string) => (player: Player) => void joinStoryClan(player, name);
const arena = (host: Host) => host.ask(Clans.openArena, { activationSource: 'story' });

const leads = (player: Player) => leadStoryClan(player, 'Pearl Divers');

/** The panel above the bet would close by itself. */
async function showPoints(host: Host): Promise<never> {
  for (;;) {
    host.publish(AboveBetPanelEvents.open);
    await host.delay(1000);
  }
}

export default stories(
  { isAlone: true, opens: arena, sees: 'pointsTxt' },
  {
    member: join('Moonlight Crew'),
    captain: { given: leads, taps: ['userBtn'], sees: 'kickOutBtn' },
    'somebody asks to join': {
      given(player) {
        const clan = leadStoryClan(player, 'Reef Rangers');
        askToJoin(
          clan,
          residents.find((one) => !clans.memberOf(clan, one))!,
        );
      },
      sees: 'answerBtn',
    },
    'about the clan': { given: leads, taps: ['clanInfoBtn'], sees: 'leaveClanBtn' },
    questions: { given: join('Night Owls'), taps: ['markBtn'], sees: 'answerTxt' },
    tutorial: {
      given: join('Night Owls'),
      opens: (host) => host.publish(Clans.openPage, { page: 'TUTORIAL', activationSource: 'story' }),
      sees: 'tutorialTxt',
    },
    guest: { opens: (host) => host.ask(Clans.openClanProfile, { clanId: '3' }) },
    search: { sees: 'clanItemNameTxt' },
    found: { taps: ['createClanBtn'], sees: 'nameField' },
    'edit the crest': { given: leads, taps: ['clanInfoBtn', 'editClanBtn', 'continueBtn'], sees: 'crestBtn' },
    'edit the rules': { given: leads, taps: ['clanInfoBtn', 'editClanBtn', 'continueBtn', 'continueBtn'], sees: 'tierNextBtn' },
    'edit, the last look': {
      given: leads,
      taps: ['clanInfoBtn', 'editClanBtn', 'continueBtn', 'continueBtn', 'continueBtn'],
      sees: 'createCrewBtn',
    },
    'points for a spin': {
      given: join('Night Owls'),
      machine: 585,
      opens: showPoints,
      sees: 'clanPointsItemTxt',
      isInRoom: true,
    },
    invitation: { opens: (host) => host.ask(Clans.showJoinInvite, { onlyOnce: false, activationSource: 'story' }), sees: 'quickJoinBtn' },
  },
);
