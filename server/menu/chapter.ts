/** A group as the files in menu/ write it. What an entry leaves out follows from its section. */
export interface Chapter {
  title: string
  /** Its pictures are called so, and coloured alike. */
  name: string
  sections: readonly Section[]
}
export interface Section {
  /** What the rights of its entries begin with. */
  path: string
  /** Where their pages lie. */
  folder: string
  entries: readonly Entry[]
}
export interface Entry {
  title: string
  /** Its right, below the path of the section. */
  name: string
  /** The glyph of its picture. An entry without one has no tile; its pages are opened from others. */
  icon?: string
  /** Its page in the folder. Default: the list in the folder called `name`. */
  page?: string
  marking?: string
  /**
   * What its buttons do: a word stands for a permission below its own, and a path for one from elsewhere.
   * Default: add and edit where records are kept.
   */
  buttons?: readonly string[]
}
