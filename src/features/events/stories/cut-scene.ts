/** People come, speak and go before backgrounds that change. */

import { Game } from '../../../engine/game/game.ts';
import type { SoundHandle } from '../../../engine/media/sounds.ts';
import type { SceneNode } from '../../../engine/nodes/node.ts';
import { SpriteNode } from '../../../engine/nodes/sprite.ts';
import { TextNode } from '../../../engine/text/text-node.ts';
import { bindImage } from '../../../framework/views/dynamic-art.ts';
import { PictureHolder, Pictures } from '../../../framework/views/pictures.ts';
import { build, button, counted, holder, loadView, picture, sceneView, states } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { after, type SourceFor } from '../../../runtime/signal.ts';
import { play } from '../../../runtime/steps.ts';
import { artNames, getCharacter, getCharacterCustomizations } from './model.ts';
import type { StoryLine, StoryState, StoryStep } from './server.ts';
import { type StoryArt, storyArt } from './story-art.ts';
import { type Mood, moods, skinOf } from './theme.ts';

const log = logger('StoryCutScenePresenter', Category.FEATURE);

const parts = {
  cutScene: states('cutScene', 'ShowCutScene'),
  background: states('background', 'toLeft', 'toRight'),
  left: picture('bgLeft'),
  right: picture('bgRight'),
  characters: holder('characters'),
  touch: button('sceneTouch'),
  skip: counted(button('skipBtn')),
};
const scenes = {
  0: sceneView('GlimStories/Stories_0/CutScene/sceneStoriesCutScene@.object', parts),
  1: sceneView('GlimStories/Stories_1/CutScene/sceneStoriesCutScene@.object', parts),
} as const;
const CharacterView = sceneView('GlimStories/Character/sceneCharacter.object', {
  character: states('character', ...moods),
  picture: holder('characterPicture'),
  accessories: holder('accessories'),
});

/** Where somebody stands who speaks, with the words beside them. */
class Place {
  speaker = '';
  /** The line in which they spoke last. */
  spokeAt = -1;
  private standing: Host | undefined;
  private mood: SceneNode | undefined;
  private readonly banner;

  constructor(
    private readonly host: Host,
    private readonly node: SceneNode,
  ) {
    this.banner = new PictureHolder(host, node.find('nameBannerPlace')!, 'fit');
  }

  /** A newcomer takes the place of whoever stands there. */
  async setCharacter(text: string, step: StoryStep, art: StoryArt, id: string): Promise<void> {
    if (this.speaker) await this.clear();
    this.speaker = id;
    const me = (this.standing = this.host.child());
    const { root, view } = await loadView(me, CharacterView);
    this.node.find('placeCharacter')!.add(root);
    this.mood = view.character;
    await bindImage(me, art.picture(artNames.portrait(id)), view.picture);
    for (const name of getCharacterCustomizations(step, id)) {
      const picture = await pictureAt(me, name);
      if (picture) view.accessories.add(me.own(Object.assign(new SpriteNode(this.node.game), { shown: picture })));
    }
    await this.banner.load(getCharacter(step, id)?.namePlateImageUrl);
    this.write('nameTxt', art.text(artNames.name(id)));
    this.write('txtSpeech', text);
    await this.host.animate(play(this.node, 'show'));
  }

  async updateCharacter(text: string): Promise<void> {
    this.write('txtSpeech', text);
    const bubble = this.node.find('bubbleSpeech')!;
    this.node.state = 'speaks';
    await this.host.animate(play(bubble, 'showBubble'));
    bubble.state = 'staticBubble';
  }

  listen(): void {
    if (!this.speaker) return;
    this.node.state = 'listens';
    this.feel('default');
  }

  /** An animation for what is said, or the usual one. */
  feel(mood: Mood): void {
    if (mood !== 'default') log.info(`Setting animation for character ${this.speaker}`);
    if (this.mood) this.mood.state = mood;
  }

  async clear(): Promise<void> {
    await this.host.animate(play(this.node, 'hide'));
    this.standing?.end();
    this.speaker = '';
    this.mood = undefined;
  }

  private write(id: string, text: string): void {
    const node = this.node.findAs(TextNode, id);
    if (node) node.text = text;
  }
}
const pictureAt = (host: Host, address: string) => host.attempt(host.get(Pictures).get(address, host));

const space: SourceFor<void, Host> = {
  add: (listener, host) => host.get(Game).keyboard.keyDown.add(({ key }) => (key === ' ' ? listener() : undefined)),
};

/** Milliseconds for each letter: whoever has no sound reads. */
const READING_MS = 45;
const never: SourceFor<void, Host> = { add: () => ({ dispose() {} }) };
const whenSaid = (speech: SoundHandle, text: string): SourceFor<void, Host> => ({
  add(listener, host) {
    const me = host.child();
    me.start(async (one) => {
      await Promise.all([one.wait(speech.ended), one.delay(text.length * READING_MS)]);
      listener();
    });
    return { dispose: () => me.end() };
  },
});

/** What a line needs is on its way while the one before it is told. Whatever doesn't come is left out. */
async function prepare(host: Host, step: StoryStep, art: StoryArt, line: StoryLine | undefined): Promise<void> {
  if (!line) return;
  const { characterId, backgroundImageUrl, speechSoundUrl, emotionSoundUrl } = line;
  const pictures = [backgroundImageUrl, art.picture(artNames.portrait(characterId)), getCharacter(step, characterId)?.namePlateImageUrl];
  const { sounds } = host.get(Game);
  await Promise.all([
    ...pictures.map((address) => address && pictureAt(host, address)),
    ...[speechSoundUrl, emotionSoundUrl].map((address) => address && host.attempt(host.acquire(sounds.load(address)))),
  ]);
}

/** Tells the lines of a step. Answers whether the player has skipped them. */
export async function playCutScene(
  host: Host,
  into: SceneNode,
  { step, state }: { readonly step: StoryStep; readonly state: Pick<StoryState, 'assetId' | 'skin'> },
): Promise<boolean> {
  const [view, art] = await Promise.all([build(host, scenes[skinOf(state.skin)], into), storyArt(host, state.assetId)]);
  const { sounds } = host.get(Game);
  const { lines } = step;
  view.skip.visible = step.isCanBeSkipped;
  const places = ['character_0', 'character_1'].map((id) => new Place(host, view.characters.find(id)!));
  if (step.bgSoundUrl) host.own(sounds.music(step.bgSoundUrl));
  let [shown, isLeft] = ['', false];
  const showBackground = async (address: string) => {
    if (!address || address === shown) return;
    isLeft = shown === '' || !isLeft;
    await bindImage(host, address, isLeft ? view.left : view.right);
    const isFirst = shown === '';
    shown = address;
    const turn = host.animate(play(view.background, isLeft ? 'toLeft' : 'toRight'));
    if (!isFirst) await turn;
  };
  /** Where they stand already, or a free place, or that of whoever has been silent the longest. */
  const placeFor = (id: string, from: number) => {
    const speaksAgain = ({ speaker }: Place) => lines.slice(from).some(({ characterId }) => characterId === speaker);
    const own = places.find(({ speaker }) => speaker === id) ?? places.find(({ speaker }) => speaker === '');
    return own ?? places.toSorted((a, b) => Number(speaksAgain(a)) - Number(speaksAgain(b)) || a.spokeAt - b.spokeAt)[0]!;
  };

  let coming = prepare(host, step, art, lines[0]);
  view.cutScene.state = 'ShowCutScene';
  for (const [index, line] of lines.entries()) {
    await host.wait(coming);
    coming = prepare(host, step, art, lines[index + 1]);
    await showBackground(line.backgroundImageUrl);
    const place = placeFor(line.characterId, index);
    const text = art.text(artNames.line(step.stepId, index));
    for (const other of places) if (other !== place) other.listen();
    const mood = moods.find((one) => one === line.animation) ?? 'talks';
    const said = place.speaker === line.characterId ? place.updateCharacter(text) : place.setCharacter(text, step, art, line.characterId);
    await said;
    place.spokeAt = index;
    place.feel(mood);

    const speech = line.speechSoundUrl ? host.own(sounds.play(line.speechSoundUrl, { category: 'voice' })) : undefined;
    const emotion = line.emotionSoundUrl ? host.own(sounds.play(line.emotionSoundUrl)) : undefined;
    const [what] = await host.choice({
      tapped: view.touch.tapped,
      skipped: view.skip.tapped,
      space,
      spoken: speech ? whenSaid(speech, text) : never,
      late: after(step.autoSwitchTimeSec > 0 ? step.autoSwitchTimeSec * 1000 : Infinity),
    });
    speech?.stop();
    emotion?.stop();
    place.feel('default');
    if (what === 'skipped') return true;
  }
  return false;
}
