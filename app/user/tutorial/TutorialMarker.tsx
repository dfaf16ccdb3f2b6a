import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { useEffect, useId, useRef } from 'react';
import { tr } from '#core/localization/tr.ts';
import { useBackKey } from '#core/navigation/EntryContext.ts';
import type { Tutorial, TutorialStep } from './Tutorial.ts';
import styles from './TutorialMarker.module.css';

/** Darkens the screen, except for the element that the current step of the tutorial explains. */
export const TutorialMarker = observer(function TutorialMarker({ tutorial }: { tutorial: Tutorial }) {
  const [step] = tutorial.remainingSteps;
  const cover = useRef<HTMLDivElement>(null);
  const id = useId();
  useBackKey(tutorial.skip, step !== undefined);

  // Update the highlight on every frame, because its target may be animated or move when the phone is rotated.
  useEffect(() => {
    let frame = 0;
    const followTarget = () => {
      if (!cover.current || !step?.target) return;
      moveHighlight(cover.current, step.target, step.side);
      frame = requestAnimationFrame(followTarget);
    };
    followTarget();
    return () => cancelAnimationFrame(frame);
  }, [step]);

  if (!step) return null;
  return (
    <div
      ref={cover}
      className={clsx(styles.cover, styles[step.shape])}
      role="dialog"
      aria-modal="true"
      aria-labelledby={id}
    >
      <div className={styles.highlight} />
      <div key={step.title} className={styles.text} aria-live="polite">
        <h2 id={id}>{tr(step.title)}</h2>
        <p>{tr(step.description)}</p>
      </div>
      <button type="button" className={styles.next} aria-label={tr('next')} onClick={tutorial.next} />
      <button type="button" className={styles.skip} onClick={tutorial.skip}>
        {tr('skip')}
      </button>
    </div>
  );
});

/** Moves the highlight to the target, and the text to the given side of it, or below if there is no room above. */
function moveHighlight(cover: HTMLElement, target: HTMLElement, side: TutorialStep['side']): void {
  const coverBounds = cover.getBoundingClientRect();
  const { left, top, width, height } = target.getBoundingClientRect();
  const bounds = { x: left - coverBounds.left, y: top - coverBounds.top, width, height };
  for (const [name, length] of Object.entries(bounds)) cover.style.setProperty(`--${name}`, `${length}px`);
  const text = cover.querySelector('h2')?.parentElement;
  cover.dataset.side = text && text.offsetHeight > bounds.y ? 'below' : side;
}
