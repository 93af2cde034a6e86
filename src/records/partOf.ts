import { type Component, h } from 'vue'
import type { Part } from './family'
import type { AnyRecord } from './record'

/** A part of a record's page that is a component of its own. `props` gives it what it shows of the record. */
export const partOf =
  (load: () => Promise<{ default: Component }>, props: (record: AnyRecord) => object): Part =>
  async () => {
    const { default: View } = await load()
    const Shown = ({ record }: { record: AnyRecord }) => h(View, props(record))
    Shown.props = ['record']
    return { default: Shown }
  }
