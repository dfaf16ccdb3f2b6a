import { makeAutoObservable, runInAction } from 'mobx';
import { AuthService } from '../../data/AuthService.ts';
import { UsersRepo } from '../../repositories/UsersRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';

/** Whether the signed-in person follows somebody, and how they change it. */
export class Following {
  isFollowing = false;
  /** Also until it is known. */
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
    const isWanted = !this.isFollowing;
    // It turns round what is stored. Another phone, or a tap whose answer was lost, can have done that already.
    const turn = () => UsersRepo.instance.addOrRemoveFollowerToUser(this.#uid);
    try {
      const isFollowing = await turn();
      this.note(isFollowing === isWanted ? isFollowing : await turn());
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
