import { makeAutoObservable, runInAction } from 'mobx';
import { AuthService } from '../../data/AuthService.ts';
import { UsersRepo } from '../../repositories/UsersRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';

/** Whether the signed-in person follows somebody, and how they change it. */
export class Following {
  isFollowing = false;
  /** Also until it is known: a tap does the opposite of what is stored. */
  isBusy = true;
  readonly #uid: string;

  constructor(uid: string) {
    this.#uid = uid;
    makeAutoObservable(this, {}, { autoBind: true });
  }

  async start(): Promise<void> {
    const followerId = AuthService.instance.currentUserUid();
    this.note(await UsersRepo.instance.checkIfUserIsFollower({ followedId: this.#uid, followerId }));
  }

  async toggle(): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    try {
      this.note(await UsersRepo.instance.addOrRemoveFollowerToUser(this.#uid));
    } catch (error) {
      runInAction(() => {
        this.isBusy = false;
      });
      FeedbackService.instance.showFailure(error);
    }
  }

  private note(isFollowing: boolean): void {
    this.isFollowing = isFollowing;
    this.isBusy = false;
  }
}
