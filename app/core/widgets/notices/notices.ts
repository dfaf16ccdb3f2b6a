// Short messages over everything else, which go by themselves and take no step of the way back.

import { makeAutoObservable, observableShallow } from 'mobx';
import type { ReactNode } from 'react';

export interface Notice {
  key: number;
  /** Of each kind one shows, the newest. */
  kind: 'snackBar' | 'push';
  place: 'top' | 'bottom';
  content: ReactNode;
}

class Notices {
  shown: Notice[] = [];
  private latest = 0;

  constructor() {
    makeAutoObservable<Notices, 'latest'>(this, { shown: observableShallow, latest: false }, { autoBind: true });
  }

  /** Answers how to end it early. */
  show({ seconds, ...notice }: Omit<Notice, 'key'> & { seconds: number }): () => void {
    const key = ++this.latest;
    this.shown = [...this.shown.filter(({ kind }) => kind !== notice.kind), { key, ...notice }];
    const timer = setTimeout(() => this.end(key), seconds * 1000);
    return () => {
      clearTimeout(timer);
      this.end(key);
    };
  }

  private end(key: number): void {
    this.shown = this.shown.filter((notice) => notice.key !== key);
  }
}

export const notices = new Notices();
