import { chooseFiles } from '#platform/fileInput.ts';
import { getDurationMs } from '#platform/player.ts';
import { thumbnails } from '#platform/thumbnails.ts';
import { compressVideo } from '#platform/videos.ts';
import type { GeoPoint } from '#wire/values.ts';
import { AuthService } from '../../data/AuthService.ts';
import type { OnProgress } from '../../data/progress.ts';
import { withTimeout } from '../../data/withTimeout.ts';
import { tr } from '../../localization/tr.ts';
import { ChatMessage } from '../../models/ChatMessage.ts';
import type { MessageTypes } from '../../models/enumerations.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { lazyScreen } from '../../navigation/lazyScreen.tsx';
import { navigateTo, stack } from '../../navigation/navigation.ts';
import { MessagesRepo } from '../../repositories/MessagesRepo.ts';
import { LocationService } from '../../services/LocationService.ts';
import { defaultCameraPosition } from '../../widgets/map/defaultCameraPosition.ts';
import type { SelectedLocation } from '../location/SelectLocationFromMapScreen.tsx';
import { isSmallEnough } from '../media/chooseMedia.tsx';
import { pickImage, pickVideo } from '../media/mediaScreens.tsx';
import { showFileRejected } from '../media/showFileRejected.ts';
import type { UploadAttachments } from './Outbox.ts';

const SelectLocationFromMapScreen = lazyScreen(() =>
  import('../location/SelectLocationFromMapScreen.tsx').then((file) => file.SelectLocationFromMapScreen),
);

/** If no initial position for the map is found within this time, the map opens over the capital. */
const locationTimeoutMs = 1000;

/** Lets the user pick pictures, videos, audio, files and places, and sends them. */
export class Attachments {
  /** URLs of uploaded files, so that a retry does not upload them again. */
  private readonly urlsByFile = new WeakMap<PickedFile, string>();

  constructor(
    private readonly conversationId: string,
    private readonly sendMessage: (message: ChatMessage, uploadAttachments?: UploadAttachments) => void,
    private readonly findSubjectLocation: () => Promise<GeoPoint | undefined>,
  ) {}

  async pickImageToSend(): Promise<void> {
    const image = await pickImage();
    if (image) this.sendFile('USER_IMAGE', image);
  }

  async pickVideoToSend(): Promise<void> {
    const video = await pickVideo();
    if (!video) return;
    let compressed: PickedFile | undefined;
    let thumbnail: string | undefined;
    this.send('USER_VIDEO', { messageContent: URL.createObjectURL(video) }, async (progress) => {
      compressed ??= await compressVideo(video);
      if (!isSmallEnough(compressed)) throw new RangeError('The video is too large.');
      const messageContent = await this.upload(compressed, progress);
      const firstFrame = thumbnail ? undefined : await thumbnails.stillOf(compressed);
      if (firstFrame) thumbnail = await this.upload(new File([firstFrame], 'still.jpg', { type: firstFrame.type }));
      return { messageContent, thumbnail };
    });
  }

  async pickAudioFile(): Promise<void> {
    const [sound] = await chooseFiles({ kinds: ['audio'] });
    if (!sound) return;
    const durationInMilliSeconds = await getDurationMs(sound).catch(() => undefined);
    if (durationInMilliSeconds === undefined) showFileRejected('sound');
    else this.sendFile('USER_VOICE', sound, { durationInMilliSeconds });
  }

  async pickFile(): Promise<void> {
    const [file] = await chooseFiles();
    if (!file) return;
    const size = `${(file.size / 1_000_000).toFixed(2)} ${tr('megabyte')}`;
    this.sendFile('USER_FILE', file, { name: file.name, size });
  }

  /**
   * Lets the user pick a place on a map, and sends it. The map opens at the user's position. If this is unknown or
   * abroad, the map opens at the advertisement or order that the chat is about, or else over the capital.
   */
  async pickLocation(): Promise<void> {
    const chat = stack.screens.at(-1);
    const subjectLocation = withTimeout(this.findSubjectLocation(), locationTimeoutMs);
    const position = await LocationService.instance.positionWithTimeout(locationTimeoutMs);
    const initialLocation = position ?? (await subjectLocation) ?? defaultCameraPosition.target;
    // If the user has left the chat meanwhile, do not open the map on top of another screen.
    if (stack.screens.at(-1) !== chat) return;
    const map = <SelectLocationFromMapScreen initialLocation={initialLocation} />;
    const selected = await navigateTo<SelectedLocation>(map).result;
    if (selected) this.send('USER_LOCATION', { messageContent: selected.location, name: selected.address });
  }

  private sendFile(messageType: MessageTypes, file: PickedFile, fields: Partial<ChatMessage> = {}): void {
    if (!isSmallEnough(file)) return;
    this.send(messageType, { messageContent: URL.createObjectURL(file), ...fields }, async (progress) => ({
      messageContent: await this.upload(file, progress),
    }));
  }

  private async upload(file: PickedFile, progress?: OnProgress): Promise<string> {
    const url =
      this.urlsByFile.get(file) ?? (await MessagesRepo.instance.uploadFileToChat(file, this.conversationId, progress));
    this.urlsByFile.set(file, url);
    return url;
  }

  /** Shows `content` in the chat immediately. `uploadAttachments` then uploads the file. */
  private send(messageType: MessageTypes, content: Partial<ChatMessage>, uploadAttachments?: UploadAttachments): void {
    const senderId = AuthService.instance.signedInUid();
    this.sendMessage(new ChatMessage({ senderId, messageType, seen: false, ...content }), uploadAttachments);
  }
}
