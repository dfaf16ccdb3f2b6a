import { chooseFiles } from '#platform/fileInput.ts';
import { mediaLength } from '#platform/player.ts';
import { makeVideoSmaller } from '#platform/videos.ts';
import { largestFile } from '#wire/files.ts';
import { fileKind } from '../../data/fileKind.ts';
import { tr } from '../../localization/tr.ts';
import type { PickedFile } from '../../models/PickedFile.ts';
import { openDialog, stack } from '../../navigation/navigation.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { ImageProcessing } from './ImageProcessing.ts';
import { longestVideo } from './longestVideo.ts';
import { type MediaSource, MediaSources } from './MediaSources.tsx';
import { MediaWork } from './MediaWork.ts';
import { editImages, pickImage, pickVideo } from './mediaScreens.tsx';
import { sayNotAdded } from './sayNotAdded.ts';

interface Wishes {
  /** What the person can choose from, in this order. */
  sources: MediaSource[];
  /** Videos of limited length, made smaller. Otherwise they have any length and stay as they are. */
  shortVideos?: boolean;
  /** One file from the gallery or the phone's files, in place of several. */
  single?: boolean;
  /** The photos are of papers, which are kept whole and get no mark. */
  papers?: boolean;
  /** Is under way while videos are made smaller. */
  work?: MediaWork;
}

/**
 * Asks where photos and videos are to come from, and gives them ready to be uploaded: photos are marked. What cannot be
 * taken is refused by its name, and the others come. To be called within a tap.
 */
export async function chooseMedia({ sources, work = new MediaWork(), ...wishes }: Wishes): Promise<PickedFile[]> {
  let picked: Promise<PickedFile[]> | undefined;
  const dialog = openDialog((opened) => (
    <MediaSources
      sources={sources}
      onChoose={(source) => {
        opened.close();
        picked = take[source]({ ...wishes, work });
      }}
    />
  ));
  await dialog.result;
  return ((await picked) ?? []).filter(isSmallEnough);
}

/** One picture of the phone's, marked, or none. To be called within a tap. */
export const choosePicture = async () => edit(await chooseFiles({ kinds: ['picture'] }));

/** The same without a mark, which would cover the words of a paper or an ad. */
export const choosePictureWithWords = async () => edit(await chooseFiles({ kinds: ['picture'] }), true);

type Way = (wishes: Omit<Wishes, 'sources'> & { work: MediaWork }) => Promise<PickedFile[]>;

const take: Record<MediaSource, Way> = {
  async camera({ papers }) {
    const photo = await pickImage({ isPaper: papers });
    return photo ? [photo] : [];
  },

  async video({ shortVideos, work }) {
    // The phone's own camera films for as long as one likes.
    if (!shortVideos) return chooseFiles({ kinds: ['video'], camera: true });
    const video = await pickVideo();
    return video ? [await work.run(() => makeVideoSmaller(video))] : [];
  },

  async gallery({ single, shortVideos, papers, work }) {
    const files = await chooseFiles({ kinds: ['picture', 'video'], multiple: !single });
    if (single && !shortVideos) return editPhotos(files);
    if (!shortVideos) return edit(files, papers);
    const videos = files.filter((file) => fileKind(file) === 'video');
    const pictures = files.filter((file) => !videos.includes(file)).map(asPicture);
    const screen = stack.screens.at(-1);
    const short = await work.run(() => shorten(videos));
    // Whoever has left meanwhile finds the photos beside the videos, and no editor over another screen.
    const isLeft = screen !== stack.screens.at(-1);
    return [...short, ...(await (isLeft ? work.run(() => compress(pictures)) : edit(pictures)))];
  },

  async file({ single }) {
    return single ? editPhotos(await chooseFiles()) : edit(await chooseFiles({ multiple: true }));
  },
};

async function compress(photos: PickedFile[]): Promise<PickedFile[]> {
  const taken: PickedFile[] = [];
  for (const photo of photos) {
    const small = await ImageProcessing.instance.compress(photo).catch(() => sayNotAdded('image'));
    if (small) taken.push(small);
  }
  return taken;
}

/** Some phones tell no type of what lies in their gallery. What is no picture after all is refused when it is opened. */
const asPicture = (file: PickedFile) =>
  fileKind(file) === 'picture' ? file : new File([file], file.name, { type: 'image/jpeg' });

const edit = async (files: PickedFile[], hasWords = false) =>
  files.length > 0 ? ((await editImages(files, { hasWords })) ?? []) : [];

/** Of a single file that is no photo there is nothing to look through. */
const editPhotos = async (files: PickedFile[]) =>
  files.some((file) => fileKind(file) === 'picture') ? edit(files) : files;

async function shorten(videos: PickedFile[]): Promise<PickedFile[]> {
  const taken: PickedFile[] = [];
  for (const video of videos) if (await isShort(video)) taken.push(await makeVideoSmaller(video));
  return taken;
}

async function isShort(video: PickedFile): Promise<boolean> {
  try {
    const fits = (await mediaLength(video)) <= longestVideo * 1000;
    if (!fits) refuse(video, tr('video duration must not exceed 30 seconds'));
    return fits;
  } catch {
    sayNotAdded('video');
    return false;
  }
}

/** Refuses what is too large by its name. */
export function isSmallEnough(file: PickedFile): boolean {
  const fits = file.size <= largestFile;
  if (!fits) refuse(file, tr('file_too_large'));
  return fits;
}

function refuse(file: PickedFile, reason: string): void {
  const desc = fileKind(file) === 'video' ? `${tr('this video was not added')}\n${reason}` : reason;
  FeedbackService.instance.tell({ title: file.name, desc });
}
