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

/** The most recently played voice message. It is paused when the user plays another one. */
let lastPlayed: MessageItemProvider | undefined;

const stoppedPlayback: Playback = { isPlaying: false, position: 0 };

/** State and actions of one chat message: playing audio, opening an attached file, copying and deleting. */
export class MessageItemProvider {
  isDownloading = false;
  /** In percent. Absent while the progress is unknown. */
  downloadProgress: number | undefined;
  private file: FileCopy | undefined;
  #player: Player | undefined;
  private playback = stoppedPlayback;
  #isMounted = false;
  readonly #localFileUrl: string | undefined;

  constructor(
    public chatMessage: ChatMessage,
    /** Object URL of the file, if the user has sent the message since the page was loaded. */
    localFileUrl?: string,
  ) {
    this.#localFileUrl = localFileUrl;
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

  /** URL of the file on this phone if there is one, otherwise of the uploaded file. */
  get fileUrl(): string {
    return this.#localFileUrl ?? this.content;
  }

  get isLink(): boolean {
    return this.hasKind('TEXT') && isOutsideAddress(this.content);
  }

  get isPlaying(): boolean {
    return this.playback.isPlaying;
  }

  /** The played part of a voice message, from 0 to 1. After the end, it is 0 again. */
  get playedFraction(): number {
    const { isPlaying, position, duration = (this.chatMessage.durationInMilliSeconds ?? 0) / 1000 } = this.playback;
    const fraction = duration > 0 ? Math.min(position / duration, 1) : 0;
    return fraction === 1 && !isPlaying ? 0 : fraction;
  }

  get isFileDownloaded(): boolean {
    return this.file !== undefined;
  }

  async start(): Promise<void> {
    this.#isMounted = true;
    if (this.hasKind('FILE')) this.setFile(await findCopy(this.copyKey));
  }

  dispose(): void {
    this.#isMounted = false;
    this.disposePlayer();
  }

  /** Replaces the message with its latest stored version. Audio keeps playing unless the message was deleted. */
  updateMessage(message: ChatMessage): void {
    this.chatMessage = message;
    if (message.hideMessage) this.disposePlayer();
  }

  /** Starts or resumes this voice message and pauses any other. */
  async playAudio(): Promise<void> {
    if (lastPlayed !== this) lastPlayed?.pauseAudio();
    lastPlayed = this;
    this.#player ??= new Player(new Audio(this.fileUrl), this.setPlayback);
    try {
      await this.#player.play();
    } catch (error) {
      // `play()` also rejects if the user pauses before playback has started. This is not a failure.
      if (error instanceof DOMException && error.name === 'AbortError') return;
      // A media element that failed to load never plays again, so the next tap creates a new one.
      this.disposePlayer();
      FeedbackService.instance.showFailure(error);
    }
  }

  pauseAudio(): void {
    this.#player?.pause();
  }

  /**
   * Opens pictures and videos in the app and a PDF in a new window. Saves any other file to the phone. If the file is
   * not downloaded yet, `downloadFile` downloads and opens it.
   */
  async openFile(): Promise<void> {
    const { file, content, chatMessage } = this;
    if (!file) await this.downloadFile();
    else if (file.type === 'application/pdf') DynamicLinkService.instance.launchURL(content);
    else if (file.type.startsWith('video/')) showVideo([content]);
    else if (file.type.startsWith('image/') && file.type !== 'image/svg+xml') showImages([content]);
    else saveFile(await file.content(), chatMessage.name ?? '');
  }

  /**
   * Downloads the file and opens it. A PDF opens only on the next tap, because browsers block a new window that does
   * not directly follow a tap.
   */
  async downloadFile(): Promise<void> {
    if (this.isDownloading) return;
    this.setDownloadState(true);
    try {
      const file = await downloadCopy(this.copyKey, this.content, (fraction) => this.setDownloadState(true, fraction));
      this.setFile(file);
      if (this.#isMounted && file.type !== 'application/pdf') await this.openFile();
    } catch (error) {
      if (this.#isMounted) FeedbackService.instance.showFailure(error);
    }
    this.setDownloadState(false);
  }

  /** Copies the text of the message, or a URL of its file that other people can open too. */
  async copyMessage(): Promise<void> {
    const { content } = this;
    if (await copyText(this.hasKind('TEXT') ? content : serviceAddress(content)))
      showSnackBar('copied_done', 'message_copying_done', 'action');
    else showSnackBar('something_wrong', 'something_wrong_msg', 'danger');
  }

  async deleteMessage(conversationId: string): Promise<void> {
    const { id = '', senderId = '' } = this.chatMessage;
    try {
      await MessagesRepo.instance.deleteChatMessage(conversationId, id, senderId);
      showSnackBar('delete_done', 'deleted_done_message', 'danger');
    } catch (error) {
      FeedbackService.instance.showFailure(error);
    }
  }

  private disposePlayer(): void {
    this.#player?.dispose();
    this.#player = undefined;
    this.playback = stoppedPlayback;
  }

  /** Key of the downloaded file. Contains the URL, because message ids are only unique within a chat. */
  private get copyKey(): string {
    return `${this.chatMessage.id} ${this.content}`;
  }

  /** `kind` is the second part of the message type: "IMAGE" in "USER_IMAGE". */
  private hasKind(kind: string): boolean {
    return this.chatMessage.messageType?.split('_')[1] === kind;
  }

  private setPlayback(playback: Playback): void {
    this.playback = playback;
  }

  private setFile(file: FileCopy | undefined): void {
    this.file = file;
  }

  private setDownloadState(isDownloading: boolean, fraction?: number): void {
    this.isDownloading = isDownloading;
    this.downloadProgress = fraction && Math.round(fraction * 100);
  }
}

function showSnackBar(title: TextKey, description: TextKey, color: 'action' | 'danger'): void {
  FeedbackService.instance.showErrorRawSnackBar({ title, description, color });
}
