/** A group of the menu, as declared in menu/. Its sections supply what their entries leave out. */
export interface Chapter {
  title: string
  /** Names the group's pictures and determines their colour. */
  name: string
  sections: readonly Section[]
}
export interface Section {
  /** Prefix of the rights of its entries. */
  path: string
  /** The folder of their pages. */
  folder: string
  entries: readonly Entry[]
}
export interface Entry {
  title: string
  /** Its right, relative to the path of the section. */
  name: string
  /** One of the Phosphor icons. An entry without an icon has no tile, and only defines rights. */
  icon?: string
  /** Its page in the section's folder. Default: the list in the folder called `name`. */
  page?: string
  marking?: string
  /**
   * The rights of its buttons: a single word is relative to the right of the entry, a path is a full right.
   * Default: add and edit if the entry has a `marking`.
   */
  buttons?: readonly string[]
}
