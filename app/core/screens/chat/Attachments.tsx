import { chooseFiles } from '#platform/fileInput.ts';
import { mediaLength } from '#platform/player.ts';
import { thumbnails } from '#platform/thumbnails.ts';
import { makeVideoSmaller } from '#platform/videos.ts';
import { AuthService } from '../../data/AuthService.ts';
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
import { sayNotAdded } from '../media/sayNotAdded.ts';
import type { Complete } from './Outbox.ts';

const SelectLocationFromMapScreen = lazyScreen(() =>
  import('../location/SelectLocationFromMapScreen.tsx').then((file) => file.SelectLocationFromMapScreen),
);

/** How long the map waits to open around the person, in milliseconds. */
const patience = 1000;

/** What is sent beside texts. Each is picked first, and then stands in the chat while it goes up. */
export class Attachments {
  constructor(
    private readonly conversationId: string,
    private readonly sendMessage: (message: ChatMessage, complete?: Complete) => void,
  ) {}

  async pickImageToSend(): Promise<void> {
    const image = await pickImage();
    if (image) this.sendFile('USER_IMAGE', image);
  }

  async pickVideoToSend(): Promise<void> {
    const video = await pickVideo();
    if (!video) return;
    let smaller: PickedFile | undefined;
    let thumbnail: string | undefined;
    this.sendUploaded('USER_VIDEO', video, {}, async (upload, progress) => {
      smaller ??= await makeVideoSmaller(video);
      if (!isSmallEnough(smaller)) throw new RangeError('The video is too large.');
      const messageContent = await upload(smaller, progress);
      const still = thumbnail ? undefined : await thumbnails.stillOf(smaller);
      if (still) thumbnail = await upload(new File([still], 'still.jpg', { type: still.type }));
      return { messageContent, thumbnail };
    });
  }

  async pickAudioFile(): Promise<void> {
    const [sound] = await chooseFiles({ kinds: ['audio'] });
    if (!sound) return;
    const durationInMilliSeconds = await mediaLength(sound).catch(() => undefined);
    if (durationInMilliSeconds === undefined) sayNotAdded('sound');
    else this.sendFile('USER_VOICE', sound, { durationInMilliSeconds });
  }

  async pickFile(): Promise<void> {
    const [file] = await chooseFiles();
    if (!file) return;
    const size = `${(file.size / 1_000_000).toFixed(2)} ${tr('megabyte')}`;
    this.sendFile('USER_FILE', file, { name: file.name, size });
  }

  /** The map opens around the person, or over the capital while it is not known where they are, and for those abroad. */
  async pickLocation(): Promise<void> {
    const chat = stack.screens.at(-1);
    const position = await LocationService.instance.positionWithin(patience);
    // Whoever has left the chat meanwhile gets no map over another screen.
    if (stack.screens.at(-1) !== chat) return;
    const map = <SelectLocationFromMapScreen initialLocation={position ?? defaultCameraPosition.target} />;
    const selected = await navigateTo<SelectedLocation>(map).result;
    if (selected) this.send('USER_LOCATION', { messageContent: selected.location, name: selected.address });
  }

  private sendFile(messageType: MessageTypes, file: PickedFile, about: Partial<ChatMessage> = {}): void {
    if (!isSmallEnough(file)) return;
    this.sendUploaded(messageType, file, about, async (upload, progress) => ({
      messageContent: await upload(file, progress),
    }));
  }

  private sendUploaded(
    messageType: MessageTypes,
    file: PickedFile,
    about: Partial<ChatMessage>,
    complete: CompleteFile,
  ): void {
    // What has gone up stays there for the next try.
    const addresses = new Map<PickedFile, string>();
    const upload: Upload = async (part, progress) => {
      const address =
        addresses.get(part) ?? (await MessagesRepo.instance.uploadFileToChat(part, this.conversationId, progress));
      addresses.set(part, address);
      return address;
    };
    // Until then the chat shows it from this phone.
    const messageContent = URL.createObjectURL(file);
    this.send(messageType, { messageContent, ...about }, (progress) => complete(upload, progress));
  }

  private send(messageType: MessageTypes, content: Partial<ChatMessage>, complete?: Complete): void {
    const senderId = AuthService.instance.signedInUid();
    this.sendMessage(new ChatMessage({ senderId, messageType, seen: false, ...content }), complete);
  }
}

type Upload = (file: PickedFile, progress?: Parameters<Complete>[0]) => Promise<string>;
type CompleteFile = (upload: Upload, progress: Parameters<Complete>[0]) => ReturnType<Complete>;
