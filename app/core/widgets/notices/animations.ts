const fade = { opacity: 0 };
const above = { translate: '0 -100%' };
const below = { translate: '0 100%' };
const left = { translate: '-100% 0' };
const right = { translate: '100% 0' };
/**
 * Clips the notice to zero height. `NoticesView.module.css` sets `--gone`, so that a notice at the top shrinks upwards
 * and one at the bottom downwards.
 */
const size = { clipPath: 'inset(var(--gone))' };
const scale = { scale: 0 };
const rotate = { rotate: '-1turn' };

/** Styles of a hidden notice. An entry animation starts with them, and an exit animation ends with them. */
const animations = {
  none: undefined,
  fade,
  slideFromTop: above,
  slideFromTopFade: { ...above, ...fade },
  slideFromBottom: below,
  slideFromBottomFade: { ...below, ...fade },
  slideFromLeft: left,
  slideFromLeftFade: { ...left, ...fade },
  slideFromRight: right,
  slideFromRightFade: { ...right, ...fade },
  slideToTop: above,
  slideToTopFade: { ...above, ...fade },
  slideToBottom: below,
  slideToBottomFade: { ...below, ...fade },
  slideToLeft: left,
  slideToLeftFade: { ...left, ...fade },
  slideToRight: right,
  slideToRightFade: { ...right, ...fade },
  size,
  sizeFade: { ...size, ...fade },
  scale,
  fadeScale: { ...scale, ...fade },
  rotate,
  scaleRotate: { ...scale, ...rotate },
  fadeRotate: { ...rotate, ...fade },
} as const satisfies Record<string, Keyframe | undefined>;

type AnimationName = keyof typeof animations;
export type EntryAnimation = Exclude<AnimationName, `slideTo${string}`>;
export type ExitAnimation = Exclude<AnimationName, `slideFrom${string}`>;

const visibleState: Keyframe = { opacity: 1, translate: '0 0', scale: 1, rotate: '0turn', clipPath: 'inset(0)' };

/** Keyframes from the hidden to the visible state. Undefined for "none". */
export function keyframesOf(name: AnimationName): [Keyframe, Keyframe] | undefined {
  const hiddenState = animations[name];
  return (
    hiddenState && [hiddenState, Object.fromEntries(Object.keys(hiddenState).map((key) => [key, visibleState[key]]))]
  );
}
