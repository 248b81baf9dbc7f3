import createIconSet from '@expo/vector-icons/createIconSet';
import glyphs from './icons.json';

/**
 * The icons that the app draws, in a font of their own: the whole set has thousands, and a browser would show none until
 * it has them all. `npm run icons` draws it up anew, with every icon that the sources name by then.
 */
export default createIconSet(glyphs, 'icons', require('../../assets/icons.ttf'));
