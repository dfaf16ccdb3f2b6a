import { FirestoreService } from '../data/FirestoreService.ts';
import { BuildingSide } from '../models/BuildingSide.ts';

export class BuildingSidesRepo {
  static readonly instance = new BuildingSidesRepo();

  /** Returns the directions that a building can face, sorted by descending priority. */
  async getBuildingSides(): Promise<BuildingSide[]> {
    const sides = await FirestoreService.instance.getCollectionList({
      path: 'building_sides',
      builder: (map) => BuildingSide.fromMap(map),
    });
    return sides.sort((one, other) => (other.priority ?? 0) - (one.priority ?? 0));
  }
}
