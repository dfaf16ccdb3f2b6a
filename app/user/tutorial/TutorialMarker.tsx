import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { useEffect, useId, useRef } from 'react';
import { tr } from '#core/localization/tr.ts';
import { useBackKey } from '#core/navigation/EntryContext.ts';
import type { Mark, Tutorial } from './Tutorial.ts';
import styles from './TutorialMarker.module.css';

/** Darkens the screen except for the current target, and explains it. Must be the last element of its screen. */
export const TutorialMarker = observer(function TutorialMarker({ tutorial }: { tutorial: Tutorial }) {
  const [mark] = tutorial.marks;
  const cover = useRef<HTMLDivElement>(null);
  const id = useId();
  useBackKey(tutorial.skip, mark !== undefined);

  // Follow the target on every frame: it may still be animating, and the screen can be rotated.
  useEffect(() => {
    let frame = 0;
    const followTarget = () => {
      if (!cover.current || !mark?.target) return;
      moveHighlight(cover.current, mark.target, mark.side);
      frame = requestAnimationFrame(followTarget);
    };
    followTarget();
    return () => cancelAnimationFrame(frame);
  }, [mark]);

  if (!mark) return null;
  return (
    <div
      ref={cover}
      className={clsx(styles.cover, styles[mark.shape])}
      role="dialog"
      aria-modal="true"
      aria-labelledby={id}
    >
      <div className={styles.light} />
      <div key={mark.title} className={styles.words} aria-live="polite">
        <h2 id={id}>{tr(mark.title)}</h2>
        <p>{tr(mark.description)}</p>
      </div>
      <button type="button" className={styles.next} aria-label={tr('next')} onClick={tutorial.next} />
      <button type="button" className={styles.skip} onClick={tutorial.skip}>
        {tr('skip')}
      </button>
    </div>
  );
});

/** Moves the highlight to the target. Places the text below the target if there is not enough room above. */
function moveHighlight(cover: HTMLElement, target: HTMLElement, side: Mark['side']): void {
  const coverBounds = cover.getBoundingClientRect();
  const { left, top, width, height } = target.getBoundingClientRect();
  const bounds = { x: left - coverBounds.left, y: top - coverBounds.top, width, height };
  for (const [name, length] of Object.entries(bounds)) cover.style.setProperty(`--${name}`, `${length}px`);
  const text = cover.querySelector('h2')?.parentElement;
  cover.dataset.side = text && text.offsetHeight > bounds.y ? 'below' : side;
}
