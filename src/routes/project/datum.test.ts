import { afterEach, expect, it, vi } from 'vitest'
import { addDatum, type Datum, deleteDatum, retypeDatum } from './datum'

afterEach(() => vi.unstubAllGlobals())

const second = { attachment_id: 2 } as Datum
const both = [
  { attachment_id: 1, funds_type: 5 },
  { attachment_id: 2, funds_type: 5 },
]

it('reports an error if a server that merges file lists keeps a deleted file', async () => {
  vi.stubGlobal('fetch', async () => Response.json({ code: 200, msg: '操作成功', data: both }))
  await expect(deleteDatum('7', second)).rejects.toEqual({ msg: '服务器没有删除该文件' })
})

it('keeps all files on a server that stores only what it is sent', async () => {
  let kept = both
  vi.stubGlobal('fetch', async (_: string, { body }: RequestInit) => {
    if (body) kept = JSON.parse(String(body)).datum_list
    return Response.json({ code: 200, msg: '', data: kept })
  })

  await addDatum('7', [{ attachment_id: 3, funds_type: 6 }])
  await retypeDatum('7', second, 8)
  expect(kept).toEqual([
    { attachment_id: 3, funds_type: 6 },
    { attachment_id: 1, funds_type: 5 },
    { attachment_id: 2, funds_type: 8 },
  ])

  await deleteDatum('7', second)
  expect(kept.map(file => file.attachment_id)).toEqual([3, 1])
  await expect(retypeDatum('7', second, 9)).rejects.toEqual({ msg: '文件已被删除' })
})
