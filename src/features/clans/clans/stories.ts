import { AboveBetPanelEvents } from '../../../machine/above-bet-panel/api.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { clans, enter, found } from './clans.server.ts';
import { Clans } from './contract.ts';

const join = (name: string) => (player: Player) =>
  enter(
    clans.all().find((clan) => clan.name === name)!,
    player,
  );
const arena = (host: Host) => host.ask(Clans.openArena, { activationSource: 'story' });

/** One of their own, with friends. */
function lead(player: Player): void {
  const own = found({ name: 'Pearl Divers', avatarId: '16', description: 'We dive for pearls and come up with coins.' }, player);
  for (const one of clans.newcomers(14)) clans.join(own, one);
}

export default stories(
  { isAlone: true, opens: arena, sees: 'pointsTxt' },
  {
    member: join('Moonlight Crew'),
    captain: { given: lead, taps: ['userBtn'], sees: 'kickOutBtn' },
    'about the clan': { given: lead, taps: ['clanInfoBtn'], sees: 'leaveClanBtn' },
    questions: { given: join('Night Owls'), taps: ['markBtn'], sees: 'answerTxt' },
    guest: { opens: (host) => host.ask(Clans.openClanProfile, { clanId: '3' }) },
    search: { sees: 'clanItemNameTxt' },
    found: { taps: ['createClanBtn'], sees: 'nameField' },
    'edit the crest': { given: lead, taps: ['clanInfoBtn', 'editClanBtn', 'continueBtn'], sees: 'crestBtn' },
    'edit the rules': { given: lead, taps: ['clanInfoBtn', 'editClanBtn', 'continueBtn', 'continueBtn'], sees: 'tierNextBtn' },
    'edit, the last look': {
      given: lead,
      taps: ['clanInfoBtn', 'editClanBtn', 'continueBtn', 'continueBtn', 'continueBtn'],
      sees: 'createCrewBtn',
    },
    'points for a spin': {
      given: join('Night Owls'),
      machine: 585,
      opens: (host) => host.publish(AboveBetPanelEvents.onDemand, { featureName: 'ClanPoints' }),
      sees: 'clanPointsItemTxt',
    },
    invitation: { opens: (host) => host.ask(Clans.showJoinInvite, { onlyOnce: false, activationSource: 'story' }), sees: 'quickJoinBtn' },
  },
);
