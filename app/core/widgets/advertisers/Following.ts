import { makeAutoObservable, runInAction } from 'mobx';
import { AuthService } from '../../data/AuthService.ts';
import { UsersRepo } from '../../repositories/UsersRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';

/** Whether the signed-in user follows another user, and the action to change that. */
export class Following {
  isFollowing = false;
  /** Whether `isFollowing` is being loaded or stored. */
  isBusy = true;
  readonly #uid: string;

  constructor(uid: string) {
    this.#uid = uid;
    makeAutoObservable(this, {}, { autoBind: true });
  }

  async start(): Promise<void> {
    const followerId = AuthService.instance.currentUserUid();
    this.setFollowing(await UsersRepo.instance.checkIfUserIsFollower({ followedId: this.#uid, followerId }));
  }

  async toggle(): Promise<void> {
    if (this.isBusy) return;
    this.isBusy = true;
    const shouldFollow = !this.isFollowing;
    // The service can only toggle the stored value. If the value was already changed, for example on another device,
    // the result is the opposite of `shouldFollow`, and a second call corrects it.
    const toggleStored = () => UsersRepo.instance.addOrRemoveFollowerToUser(this.#uid);
    try {
      const isFollowing = await toggleStored();
      this.setFollowing(isFollowing === shouldFollow ? isFollowing : await toggleStored());
    } catch (error) {
      runInAction(() => {
        this.isBusy = false;
      });
      FeedbackService.instance.showFailure(error);
    }
  }

  private setFollowing(isFollowing: boolean): void {
    this.isFollowing = isFollowing;
    this.isBusy = false;
  }
}
