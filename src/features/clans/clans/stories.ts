import { AboveBetPanelEvents } from '../../../machine/above-bet-panel/api.ts';
import type { Host } from '../../../runtime/host.ts';
import type { Player } from '../../../stand-in/player.ts';
import { stories } from '../../../stand-in/story.ts';
import { askToJoin, clans, enter, found } from './clans.server.ts';
import { Clans } from './contract.ts';

const join = (name: string) => (player: Player) =>
  enter(
    clans.all().find((clan) => clan.name === name)!,
    player,
  );
const arena = (host: Host) => host.ask(Clans.openArena, { activationSource: 'story' });

/** They lead a clan with friends in it, which waits for whoever tells the next story. */
function lead(player: Player, name = 'Pearl Divers'): void {
  const own = clans.all().find((clan) => clan.name === name) ?? foundWithFriends(name);
  enter(own, player);
  clans.memberOf(own, player)!.role = 'ADMIN';
}
const foundWithFriends = (name: string) =>
  found({ name, avatarId: '16', description: 'We dive for pearls and come up with coins.' }, ...clans.newcomers(14));

const leads = (player: Player) => lead(player);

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
        lead(player, 'Reef Rangers');
        askToJoin(clans.of(player)!, clans.newcomers(1)[0]!);
      },
      sees: 'answerBtn',
    },
    'about the clan': { given: leads, taps: ['clanInfoBtn'], sees: 'leaveClanBtn' },
    questions: { given: join('Night Owls'), taps: ['markBtn'], sees: 'answerTxt' },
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
    },
    invitation: { opens: (host) => host.ask(Clans.showJoinInvite, { onlyOnce: false, activationSource: 'story' }), sees: 'quickJoinBtn' },
  },
);
