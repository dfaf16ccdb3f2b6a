import { makeAutoObservable, observableRef } from 'mobx';
import { serviceAddress } from '#platform/address.ts';
import { downloadCopy, type FileCopy, findCopy, saveFile } from '#platform/fileCopies.ts';
import { type Playback, Player } from '#platform/player.ts';
import { copyText } from '#platform/sharing.ts';
import { isOutsideAddress } from '#platform/windows.ts';
import { GeoPoint } from '#wire/values.ts';
import type { TextKey } from '../../localization/texts/keys.ts';
import { tr } from '../../localization/tr.ts';
import type { ChatMessage } from '../../models/ChatMessage.ts';
import { MessagesRepo } from '../../repositories/MessagesRepo.ts';
import { showImages, showVideo } from '../../screens/media/mediaScreens.tsx';
import { DynamicLinkService } from '../../services/DynamicLinkService.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';

/** The one voice message that plays in the whole app. */
let speaking: MessageItemProvider | undefined;

const silent: Playback = { isPlaying: false, position: 0 };

/** What can be done with one message of a chat: hearing it, opening what came with it, copying and deleting it. */
export class MessageItemProvider {
  isDownloading = false;
  /** In percent; absent while it is unknown. */
  downloadProgress: number | undefined;
  private file: FileCopy | undefined;
  #player: Player | undefined;
  private playback = silent;
  #isShown = false;
  readonly #localFile: string | undefined;

  constructor(
    public chatMessage: ChatMessage,
    /** Where its file lies on this phone, if it was sent from here. */
    localFile?: string,
  ) {
    this.#localFile = localFile;
    makeAutoObservable<this, 'file' | 'playback'>(
      this,
      { chatMessage: observableRef, file: observableRef, playback: observableRef },
      { autoBind: true },
    );
  }

  /** A text, or the address of a file. */
  get content(): string {
    const { messageContent = '', hideMessage } = this.chatMessage;
    if (hideMessage) return tr('This message was deleted');
    return messageContent instanceof GeoPoint
      ? `${messageContent.latitude},${messageContent.longitude}`
      : messageContent;
  }

  /** Where its file can be read. */
  get address(): string {
    return this.#localFile ?? this.content;
  }

  get isLink(): boolean {
    return this.isOf('TEXT') && isOutsideAddress(this.content);
  }

  get isPlaying(): boolean {
    return this.playback.isPlaying;
  }

  /** How much of a voice message was heard, from 0 to 1. At its end it is back at the start. */
  get playedPart(): number {
    const { isPlaying, position, length = (this.chatMessage.durationInMilliSeconds ?? 0) / 1000 } = this.playback;
    const part = length > 0 ? Math.min(position / length, 1) : 0;
    return part === 1 && !isPlaying ? 0 : part;
  }

  get isFileDownloaded(): boolean {
    return this.file !== undefined;
  }

  async start(): Promise<void> {
    this.#isShown = true;
    if (this.isOf('FILE')) this.hold(await findCopy(this.copyKey));
  }

  dispose(): void {
    this.#isShown = false;
    this.endAudio();
  }

  /** The message as it is stored now. A sound plays on when its upload ends, and falls silent when it was deleted. */
  become(message: ChatMessage): void {
    this.chatMessage = message;
    if (message.hideMessage) this.endAudio();
  }

  /** Goes on where it was paused. Another one that plays stops. */
  async playAudio(): Promise<void> {
    if (speaking !== this) speaking?.pauseAudio();
    speaking = this;
    this.#player ??= new Player(new Audio(this.address), this.follow);
    try {
      await this.#player.play();
    } catch (error) {
      // A pause that comes before the first sound ends the play too.
      if (error instanceof DOMException && error.name === 'AbortError') return;
      // A player that could not load its sound never plays again. The next tap makes another.
      this.endAudio();
      FeedbackService.instance.showFailure(error);
    }
  }

  pauseAudio(): void {
    this.#player?.pause();
  }

  /** Pictures and videos show in the app, a PDF in a window of its own; anything else is saved. */
  async openFile(): Promise<void> {
    const { file, content, chatMessage } = this;
    if (!file) await this.downloadFile();
    else if (file.type === 'application/pdf') DynamicLinkService.instance.launchURL(content);
    else if (file.type.startsWith('video/')) showVideo([content]);
    else if (file.type.startsWith('image/') && file.type !== 'image/svg+xml') showImages([content]);
    else saveFile(await file.content(), chatMessage.name ?? '');
  }

  /** Opens it as well, but for a PDF: after a wait a browser opens no window, so that takes the next tap. */
  async downloadFile(): Promise<void> {
    if (this.isDownloading) return;
    this.progress(true);
    try {
      const file = await downloadCopy(this.copyKey, this.content, (part) => this.progress(true, part));
      this.hold(file);
      if (this.#isShown && file.type !== 'application/pdf') await this.openFile();
    } catch (error) {
      if (this.#isShown) FeedbackService.instance.showFailure(error);
    }
    this.progress(false);
  }

  /** Of a file its address, with which others can open it too. */
  async copyMessage(): Promise<void> {
    const { content } = this;
    if (await copyText(this.isOf('TEXT') ? content : serviceAddress(content)))
      say('copied_done', 'message_copying_done', 'action');
    else say('something_wrong', 'something_wrong_msg', 'danger');
  }

  /** The list of messages brings the change. */
  async deleteMessage(conversationId: string): Promise<void> {
    const { id = '', senderId = '' } = this.chatMessage;
    try {
      await MessagesRepo.instance.deleteChatMessage(conversationId, id, senderId);
      say('delete_done', 'deleted_done_message', 'danger');
    } catch (error) {
      FeedbackService.instance.showFailure(error);
    }
  }

  private endAudio(): void {
    this.#player?.dispose();
    this.#player = undefined;
    this.playback = silent;
  }

  /** An id is unique in its own chat alone, and a name nowhere. */
  private get copyKey(): string {
    return `${this.chatMessage.id} ${this.content}`;
  }

  /** Whether it is a message of this kind, from a person or from the services. */
  private isOf(kind: string): boolean {
    return this.chatMessage.messageType?.split('_')[1] === kind;
  }

  private follow(playback: Playback): void {
    this.playback = playback;
  }

  private hold(file: FileCopy | undefined): void {
    this.file = file;
  }

  private progress(isDownloading: boolean, part?: number): void {
    this.isDownloading = isDownloading;
    this.downloadProgress = part && Math.round(part * 100);
  }
}

function say(title: TextKey, description: TextKey, color: 'action' | 'danger'): void {
  FeedbackService.instance.showErrorRawSnackBar({ title, description, color });
}
