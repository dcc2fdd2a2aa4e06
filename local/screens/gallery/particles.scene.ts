import { clip, container, forever, type Look, on, particles, reset, sprite, to, wait } from '../../../src/engine/scenes/source.ts';
import { coinShower, confetti } from '../../../src/framework/look/particles.ts';
import { card, page } from './card.ts';
import { playing, slide } from './steps.ts';

const glints = { pictures: ['fx/glint'], flags: ['additive'] } as const;
const fading = (color: string, size = 0.6) =>
  [
    { at: 0, size, color },
    { at: 1, size: size / 3, color: `${color}00` },
  ] as const;
const twinkling = { ...glints, emissionRate: 320, lifeTime: 700 };
const again = (ms: number): Look => playing(forever(wait(ms), on('shot', reset)));

export default page(
  'Particles',
  card('COINS', clip({}, container({ scale: 0.4, pivot: 'top' }, coinShower(40)))),
  card('CONFETTI', clip(again(3000), container({ scale: 0.45 }, confetti({ id: 'shot' })))),
  card(
    'ONE LAYER WHERE ANOTHER DIES',
    clip(
      {},
      particles(
        { at: 'bottom' },
        { ...glints, emissionRate: 2.5, angle: -90, angleVariance: 35, speed: 240, lifeTime: 650, death: 1, keys: [{ at: 0 }, { at: 1 }] },
        {
          ...glints,
          capacity: 400,
          initialParticleCount: 60,
          angleVariance: 180,
          speed: 150,
          speedVariance: 60,
          airResistance: 2,
          gravity: { x: 0, y: 90 },
          lifeTime: 1200,
          keys: fading('#ff9030'),
        },
      ),
    ),
  ),
  card(
    'ON A CIRCLE, ON A GRID',
    particles({ x: -80 }, { ...twinkling, shape: 'circle', circleEmitterRadius: 56, keys: fading('#60d0ff', 0.4) }),
    particles(
      { x: 76 },
      {
        ...twinkling,
        shape: 'grid',
        gridEmitterSize: { width: 110, height: 110 },
        gridColumnCount: 1,
        gridRowCount: 1,
        keys: fading('#ffd040', 0.4),
      },
    ),
  ),
  card(
    'ALONG A CURVE, IN TURBULENCE',
    particles(
      playing(
        forever(to({ properties: { TurbulenceAffectPosition: [0, 24] } }, 2000), to({ properties: { TurbulenceAffectPosition: 0 } }, 2000)),
      ),
      {
        ...glints,
        emissionRate: 70,
        positionVariance: { x: 60, y: 8 },
        lifeTime: 2000,
        startPoint: { x: -100, y: 80 },
        cPoint1: { x: 300, y: -160 },
        cPoint2: { x: -300, y: -160 },
        endPoint: { x: 100, y: 80 },
        turbulenceEvolution: { x: 80, y: 60 },
        keys: fading('#ff60c0'),
      },
    ),
  ),
  card(
    'DRAWN TO A NODE',
    particles(
      { at: 'top', y: 20, target: 'chest' },
      {
        pictures: ['fx/coin-1'],
        emissionRate: 16,
        angleVariance: 180,
        speed: 130,
        lifeTime: 1100,
        blendAlphaMultiplier: 1,
        keys: [
          { at: 0, size: 0.2 },
          { at: 0.4, size: 0.5 },
          { at: 1, size: 0.3 },
        ],
      },
    ),
    sprite('ui/chest', { id: 'chest', at: 'bottom', size: [84, 76], ...slide(100) }),
  ),
);
