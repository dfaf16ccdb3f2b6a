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

/** The voice message that was played last. Only one plays at a time in the whole app. */
let speaking: MessageItemProvider | undefined;

const silent: Playback = { isPlaying: false, position: 0 };

/** State and actions of one chat message: playing audio, opening an attached file, copying and deleting. */
export class MessageItemProvider {
  isDownloading = false;
  /** In percent. Absent while unknown. */
  downloadProgress: number | undefined;
  private file: FileCopy | undefined;
  #player: Player | undefined;
  private playback = silent;
  #isShown = false;
  readonly #localFile: string | undefined;

  constructor(
    public chatMessage: ChatMessage,
    /** Object URL of the message's file, if it was sent from this page. */
    localFile?: string,
  ) {
    this.#localFile = localFile;
    makeAutoObservable<this, 'file' | 'playback'>(
      this,
      { chatMessage: observableRef, file: observableRef, playback: observableRef },
      { autoBind: true },
    );
  }

  /** The text, the URL of the file, or the coordinates of a location. */
  get content(): string {
    const { messageContent = '', hideMessage } = this.chatMessage;
    if (hideMessage) return tr('This message was deleted');
    return messageContent instanceof GeoPoint
      ? `${messageContent.latitude},${messageContent.longitude}`
      : messageContent;
  }

  /** URL from which the message's file is read. */
  get address(): string {
    return this.#localFile ?? this.content;
  }

  get isLink(): boolean {
    return this.isOf('TEXT') && isOutsideAddress(this.content);
  }

  get isPlaying(): boolean {
    return this.playback.isPlaying;
  }

  /** The played part of a voice message, from 0 to 1. Returns to 0 at the end. */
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

  /** Replaces the message with its latest stored version. Audio keeps playing unless the message was deleted. */
  become(message: ChatMessage): void {
    this.chatMessage = message;
    if (message.hideMessage) this.endAudio();
  }

  /** Starts or resumes this voice message and pauses any other. */
  async playAudio(): Promise<void> {
    if (speaking !== this) speaking?.pauseAudio();
    speaking = this;
    this.#player ??= new Player(new Audio(this.address), this.follow);
    try {
      await this.#player.play();
    } catch (error) {
      // `play()` also rejects if it is paused before playback has started.
      if (error instanceof DOMException && error.name === 'AbortError') return;
      // A media element that failed to load never plays again, so the next tap creates a new one.
      this.endAudio();
      FeedbackService.instance.showFailure(error);
    }
  }

  pauseAudio(): void {
    this.#player?.pause();
  }

  /**
   * Opens pictures and videos in the app and a PDF in a new window. Saves any other file to the phone. Downloads the
   * file first if needed.
   */
  async openFile(): Promise<void> {
    const { file, content, chatMessage } = this;
    if (!file) await this.downloadFile();
    else if (file.type === 'application/pdf') DynamicLinkService.instance.launchURL(content);
    else if (file.type.startsWith('video/')) showVideo([content]);
    else if (file.type.startsWith('image/') && file.type !== 'image/svg+xml') showImages([content]);
    else saveFile(await file.content(), chatMessage.name ?? '');
  }

  /** Downloads and opens the file. A PDF needs another tap, because browsers block windows opened after a delay. */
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

  /** Copies the text, or the URL of a file, which other people can open too. */
  async copyMessage(): Promise<void> {
    const { content } = this;
    if (await copyText(this.isOf('TEXT') ? content : serviceAddress(content)))
      say('copied_done', 'message_copying_done', 'action');
    else say('something_wrong', 'something_wrong_msg', 'danger');
  }

  /** `chatMessage` changes only when the message list receives the update. */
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

  /** Includes the URL, because message ids are only unique within a chat, and file names are not unique at all. */
  private get copyKey(): string {
    return `${this.chatMessage.id} ${this.content}`;
  }

  /** Whether the message is of this kind, sent by either a user or the system. */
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
