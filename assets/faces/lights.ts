import type { Light } from '../draw/theme.ts';

/** Colours are written without their "#", so that a light fits on one line. */
function light(night: number, sky: string, lamps: string, panel: string): Light {
  const colours = (list: string) => list.split(' ').map((hex) => `#${hex}`);
  const [light, accent, glow] = colours(lamps) as [string, string, string];
  return { night, sky: colours(sky) as unknown as Light['sky'], light, accent, glow, panel: colours(panel) as unknown as Light['panel'] };
}

/** Each is picked by eye: how dark it is; the sky from the top down; lamp, accent and glow; the two tones of panels. */
export const lights = {
  // Day
  'blue noon': light(0, '1f7fe8 4fb4ff a8e0ff f0fbff', 'fffbd8 ffb62e bff0ff', '2478e0 10307e'),
  'azure morning': light(0, '14a4ec 5ad4ff c0f4ff fffbe0', 'ffffff ff6a5a 9af0ff', '1294d0 0a3c7c'),
  'clear azure': light(0, '0c90e8 4ac8fc b8f0ff fffce8', 'ffffff ff8a2e a8f0ff', '1480d8 0a3480'),
  'turquoise noon': light(0, '0aa8dc 3ad8e8 a8f8f0 fffbd8', 'fffde8 ff5a8c 8ffff0', '0fa0a8 08465e'),
  'fresh morning': light(0, '3aa8f0 8ad8ff d8f4ff fff6c8', 'fffbd0 f0503a fff08a', '3a9a3a 125a34'),
  'rosy morning': light(0, '8ac8f4 d8d4f8 ffd0e0 fff4dc', 'fffaf0 f04880 ffd8e8', 'd8486c 6c1848'),
  'fresh blue morning': light(0, '1c8cec 6cc8ff c4ecff fff8d4', 'fffbdc f0702c b0ecff', '2070c8 0c2c68'),
  'emerald morning': light(0, '58c0e0 a8ecdc e8fcd0 fffac0', 'f8ffb8 ff9a2e d8ff6a', '1f9058 0b4236'),
  'golden morning': light(0, '58a8e8 b8dcf0 fff0b8 ffd878', 'fff6c0 e8402e ffe27a', 'd4820e 74300a'),
  'yellow sunrise': light(0, '4ab8f0 ffe9a0 ffd84a ffa83a', 'fffde0 2a9cf0 fff08a', 'e8860c 8a3408'),
  'golden afternoon': light(0.1, 'e8a03c ffc85c ffe49a fff6d0', 'fffbe0 d8402a ffe08a', 'b8681c 5a2810'),
  'honey afternoon': light(0.05, '60b4e0 c8e4d0 ffe8a0 ffd058', 'fffbc8 e85a1c ffe06a', 'd08a10 64380a'),
  'summer sunbeams': light(0, '48b8e8 a8ecc8 e8fca8 fff4a0', 'fffcc8 ff7a2e f0ff8a', '3c9430 1a4c1c'),
  'blazing noon': light(0, '3ab0e8 b0e8f4 fff8d8 ffe8a8', 'ffffff 14b8b0 fff4b8', 'd0601c 6c2014'),
  'pastel spring': light(0, '8ad0ff d0d8ff ffe0f0 fffbdc', 'ffffff ff7ab0 fff0b8', '5a9ce8 4a3aa0'),
  'pink spring': light(0, '7ac8ff c8d8ff ffd0e4 fff4e0', 'ffffff 48b858 ffc0dc', 'e8609c 8a2458'),
  'mint and cream': light(0, '6adcd8 a8f4e0 e4fff0 fff8dc', 'ffffff ff7a9c d0fff0', '14a890 0a545c'),
  'after rain': light(0.05, '4a78c8 84b8e8 d0ecf8 fff4c8', 'fffbe0 ff5a9c c8f8ff', '3a7ab8 1c3068'),
  'white daylight': light(0, 'b8d8f0 e0eefa fafcff fff8ec', 'ffffff f0443c fff8e0', 'd83a44 6a1030'),
  'glacier blue': light(0.1, '2a78d8 6ac0f4 c0f0ff f4feff', 'ffffff 8a5cff a8f0ff', '2a88d0 123c88'),
  // Dawn
  'pink dawn': light(0.1, '9a9af0 f0a8e8 ffc4d8 fff0d0', 'fffaf0 2ec8c0 ffd0f0', 'e0509c 781c78'),
  'pink morning': light(0, '7ad7ff c6b4ff ffb3e0 fff0d2', 'ffffff 3fd6b8 ffffff', 'f060b0 8a2a9c'),
  'rose dawn': light(0.15, '6a6ad0 e888b8 ffb4a8 ffecc0', 'fff4d8 ff3c6e ffc8c0', 'c83c70 5c1450'),
  'raspberry dawn': light(0.15, 'a03c9c f0589c ffa0b8 ffe8d8', 'fff8f0 7ad83a ffb8d8', 'd02468 640c44'),
  'peach dawn': light(0.1, '88a8e8 f8c0b8 ffd0a0 fff0c8', 'fffae0 22b0c0 ffdcb0', 'e0684c 7c2444'),
  'apricot dawn': light(0.1, '78a0d8 f0b8a0 ffc484 ffeab4', 'fff8d0 1ca898 ffd09a', 'd8742c 6c2c14'),
  'coral dawn': light(0.1, '4ab0dc ffb8b0 ff9484 ffdca0', 'fff8dc 14c0b0 ffc8a8', 'e84c5c 7a1848'),
  'saffron dawn': light(0.15, '7a5cb0 f09468 ffc04a ffec9a', 'fffbd0 a034c8 ffdc6a', 'cc6c10 6a2420'),
  'lilac dawn': light(0.15, '6a68d8 b098f0 f0c4f4 fff0e0', 'ffffff ff6aa8 e8d0ff', '8a58d8 3c2088'),
  // Mist
  'silver mist': light(0.25, '6a84b0 a4b8d4 d8e4f0 f8f8fc', 'ffffff ffb83a e0f0ff', '526c9c 202c58'),
  'jade mist': light(0.1, '6ab0c0 a8dcd4 dcf4e4 fcfce8', 'ffffff e8443a c8ffe0', '1c8c74 0c403e'),
  'lilac mist': light(0.3, '50409c 8c74cc c8b0ec f4e4fc', 'fff4e0 e04890 e0c8ff', '7850b8 30206c'),
  'peach haze': light(0.15, 'f0907c ffb890 ffd8a8 fff0c8', 'fffae0 1ca888 ffd0a0', 'd8683c 6c2430'),
  'orange haze': light(0.2, 'd86a3c f89848 ffc478 ffecb8', 'fff8d8 30b878 ffd08a', 'cc5420 641c18'),
  // Autumn
  'amber autumn': light(0.15, '5a90c0 e8c48c ffcc6a ffe8a8', 'fff4c0 e8501c ffcc6a', 'b85a14 54200e'),
  'russet autumn': light(0.25, 'a05838 e08848 ffb868 ffe0a0', 'fff0c0 d8341c ffb870', 'a04418 481810'),
  'crimson autumn': light(0.2, 'b03848 ec7858 ffb880 ffe8c0', 'fff4d8 e82438 ffb890', 'b02030 4c0a20'),
  // Sunset and dusk
  'golden sunset': light(0.4, '4a0c3a c02a48 ff8a3a ffe08a', 'fff0a0 ffc42e ffc45a', 'b8243c 540a2a'),
  'amber sunset': light(0.35, '4c1c3c b04c34 f49a30 ffe088', 'fff2b0 d83a5c ffc850', 'b45c14 4c200e'),
  'orange sunset': light(0.35, '3a1a6e c2416a ff8c4a ffdc86', 'fff0b0 19c4b4 ffc45a', 'c04a24 571a34'),
  'red sunset': light(0.4, '5a0c30 d02430 ff6a2c ffcc6a', 'ffecb0 ffb81e ff9a4a', 'c82424 560818'),
  'copper sunset': light(0.35, '3c3470 b85c50 f09448 ffdc94', 'fff0b8 20b8c0 ffbc6a', 'a4502a 481c1c'),
  'peach sunset': light(0.25, '7a58b8 f08c9c ffb488 ffe8b0', 'fff8dc ff5478 ffd0a0', 'dc5c64 6c1c58'),
  'rose sunset': light(0.35, '48288c d04c98 ff8c9c ffd8b0', 'fff0d0 ffc44a ffb0c8', 'c03880 50125c'),
  'magenta sunset': light(0.4, '300c70 a0208c ff5088 ffc07a', 'fff0c0 2ce0d8 ff8ac8', 'b8207c 480c54'),
  'golden evening': light(0.35, '2c2060 a84c60 f8a040 ffe8a0', 'fff6c0 e83858 ffd870', 'b87010 4c1c30'),
  'caramel evening': light(0.3, '6a2c2c b86438 f0a458 ffe0a0', 'fff4d0 ff6a8c ffcc88', '94481c 40180e'),
  'magenta dusk': light(0.5, '28106a 981c9c ff489c ffb070', 'ffe8a0 28e0e8 ff7ad9', 'b81c94 480c60'),
  'plum evening': light(0.5, '2c1450 6c2c80 c4609c ffb8a0', 'ffe8b8 ffb83a f0a8e0', '842c84 340e48'),
  'violet dusk': light(0.5, '1c1468 5438b8 b068d8 ffb890', 'ffe8b0 20d0b8 d0a0ff', '6438c8 241470'),
  'blue dusk': light(0.5, '0c1c68 2450c0 58a0e8 ffd4a0', 'fff0c0 ff8a3a 8ad0ff', '2450b8 0e1c64'),
  'snowy blue evening': light(0.55, '0c2468 2c60b8 7cb0e8 e8f0ff', 'fff4c0 f04858 b8e0ff', '2c64b0 102a68'),
  // Night
  'violet night': light(0.8, '0c0638 3a1280 c43aa8 ff9a6a', 'ffd66a ff4fb4 ff7ad9', '5a2bb0 2a1068'),
  'purple night': light(0.75, '120a4a 43208f a048c0 ffb0a0', 'ffe08a e8487a ffb0f0', '7a3ac8 32126e'),
  'indigo night': light(0.8, '080a3c 1c2080 4844c0 a888e8', 'ffd878 ff5a4a a8a0ff', '3c38b0 161458'),
  'navy starlight': light(0.85, '040a2c 0c2060 1c48a0 58a0dc', 'fff0b0 ffc83a 7ac0ff', '1c3c90 0a1444'),
  'blue moonlight': light(0.75, '06144c 14409c 3888dc a8e4ff', 'f0faff ff6ac0 8adcff', '1c5cb8 0c2060'),
  'silver moonlight': light(0.75, '101838 30446c 6c88b0 ccdcec', 'f8fcff ffc04a c8e0ff', '44588c 181e44'),
  'teal night': light(0.75, '04142c 0a3c5c 148890 7ce8cc', 'e8ffc8 ff8a3a 5af0e0', '107c84 062c40'),
  'polar night': light(0.45, '08134e 1d4fa6 5fc0ea e0f8ff', 'ffffff 8a5cff a8f0ff', '3a7cd0 172f80'),
  'crimson night': light(0.8, '1c0424 600c40 c41c48 ff7a50', 'ffd890 30d0f0 ff6a7a', 'a01440 3c0628'),
  'crimson moon': light(0.8, '12041c 480a30 a01c38 f08058', 'ffd8a0 ff4a4a ff8a70', '8c1838 30081e'),
  'lava night': light(0.8, '140414 440c1c a42414 ff8420', 'ffd860 ffb01e ff7a2e', '8c2414 2c0810'),
  'emerald night': light(0.8, '060c30 10285c 1c5478 48a898', 'b8ff9a 2ed878 6affb0', '12804c 06302c'),
  'yellow moonrise': light(0.75, '140c3c 3c2470 94507c ffc85c', 'ffe86a ff8a1e ffdc5a', '54348c 1c1040'),
  'black and silver': light(0.9, '04040e 14162c 343a5c 8c98bc', 'ffffff 7aff6a d8e4ff', '3c4260 12142a'),
  // Storm
  'purple storm': light(0.6, '1c1040 483078 8464a8 e0b8c8', 'fff8c8 ffd82e d0b0ff', '5c3c9c 201448'),
  'blue storm': light(0.6, '0c1838 24487c 5088b0 b8e4e8', 'f0ffff ffe03a 8ae8ff', '245c94 0c2048'),
  // Lamps, for rooms, stages and caves
  'warm gold': light(0.35, '5c2c0c a8601c e8a43c ffe090', 'fff4c0 d01c3c ffd86a', 'a86410 48200a'),
  'amber lamplight': light(0.45, '381810 7c3c1c c87434 ffc878', 'ffe8a0 20b0a0 ffb85a', '8c4420 38160e'),
  'ember red': light(0.55, '240808 701410 d0381c ffa050', 'ffe08a ffc01e ff8a4a', 'b02818 3c0a10'),
  'red hearth': light(0.4, '480c18 98241c e05828 ffb060', 'ffe8a0 ffc02e ff9a4a', 'b02c1c 480c14'),
  'burgundy candlelight': light(0.55, '200418 500c30 8c2444 e08860', 'ffdc9a b81434 ffa878', '80163c 30061e'),
  'green lamplight': light(0.5, '06201c 0c4c38 208c58 a0e088', 'f0ffb8 e8343c 9aff8a', '187c3c 083020'),
  'green flask glow': light(0.5, '08201c 105038 38a050 c0f080', 'e8ff9a c050f0 a0ff70', '207848 0c3028'),
  'teal lamplight': light(0.45, '0a1038 123a6a 14708a 58c0b8', 'ffe08a e05aff 5af0e0', '1a7090 0e2450'),
  'amethyst gloom': light(0.6, '140830 3c1c70 7c48b8 d0a0f0', 'f0d8ff 50e0c8 c890ff', '6034a8 200c48'),
  'royal blue': light(0.55, '070a3a 14207a 2a3cb0 6a7ce0', 'fff0b0 d81c44 8ad0ff', '2c3cb0 10145a'),
  'electric blue': light(0.5, '04104c 0c3cc0 148cf8 7cf0ff', 'e8ffff ffd82e 4ae8ff', '1454e0 081c70'),
  'magenta beams': light(0.65, '180430 540c70 b018a0 ff6ac8', 'fff0f8 8a2cf0 4af0ff', 'a0149c 380858'),
  'magenta spotlights': light(0.65, '200838 700c78 d81ca8 ff9ad8', 'fff8ff ffd02e ff7ae0', 'b0188c 440a58'),
  'amber floodlights': light(0.55, '180c34 54244c b85c38 ffc06a', 'fff2c0 30b8ff ffca6a', 'c0601c 48182c'),
  // Under water, where the light comes from above
  'turquoise water': light(0, '5fe6f5 149ad6 0b4fa8 061f5c', 'd6ffff ff7f6a 7df3ff', '1686c4 083a80'),
  'aqua water': light(0, 'c8fff0 48e0d8 14a0b8 0a5088', 'ffffff ffc42e b0fff0', '10a0a4 08485c'),
  'azure water': light(0, 'a0e8ff 2ca8ff 1460e0 0c2c98', 'ffffff ff8a2e a8e8ff', '1c6ce8 0c2888'),
  'bright azure': light(0, 'd0fbff 50c8ff 1880e8 0c3ca0', 'ffffff ff6a4a a8f0ff', '1c80e0 0a307c'),
  'pink shallows': light(0, 'ffd8e8 a8b8f8 48a0e0 2454b0', 'fff8fc ff6aa8 ffd0f0', 'e058a0 582888'),
  'amber-lit water': light(0.2, 'ffd488 58a0b8 18508c 0c1c50', 'ffe8a8 ff9a2e ffcc7a', 'b0601c 44203c'),
  'steel blue water': light(0.3, 'a8c8dc 4878a4 20406c 0c1838', 'e8f8ff f0483c b8e0f8', '385c88 141f44'),
  'navy water': light(0.6, '2878c8 103c90 0a1c5c 040a2c', 'a8fff8 ff5ae0 5af0ff', '183c9c 08124c'),
  'glowing navy': light(0.6, '3068c0 142c88 0c1460 060828', '9affe8 ff5ac0 6affe8', '2428a0 0c0c4c'),
  'violet water': light(0.45, 'a898f8 4c50d0 282488 120c48', 'f0e8ff ffa83a c8a8ff', '5838c0 1c1264'),
};
export type LightName = keyof typeof lights;
