import { expect, test, vi } from 'vitest'
import { objectKey, oneByOne, readAnswer } from './send'

test('the name in the object storage ends with a number and the given ending', () => {
  expect(objectKey('image.jpg')).toMatch(/^brelvo_new\/new_brelvo_cn\/\d{13}_[1-9]\d{0,4}image\.jpg$/)
  expect(objectKey('')).toMatch(/_\d+$/)
})

const failure = (answer: string) => {
  try {
    return readAnswer(answer)
  } catch (error) {
    return error
  }
}
test.each([
  ['a refusal', '{"code":0,"msg":"文件太大","data":{"id":1}}', '文件太大'],
  ['a refusal without a message', '{"code":500}', '上传失败'],
  ['the error page of a proxy', '<html>502</html>', '上传失败'],
  ['nothing', '', '上传失败'],
  ['null', 'null', '上传失败'],
])('%s is a failed upload', (_, answer, msg) => {
  expect(failure(answer)).toEqual({ msg })
})

test('the files of a list are sent one after the other, even if one fails', async () => {
  const ends: (() => void)[] = []
  const send = vi.fn((file: string) => new Promise<string>((_, fail) => ends.push(() => fail(file))))
  const sent = ['first', 'second'].map(oneByOne(send))
  await vi.waitFor(() => expect(send).toHaveBeenCalled())
  expect(ends).toHaveLength(1)
  ends[0]?.()
  await expect(sent[0]).rejects.toBe('first')
  await vi.waitFor(() => expect(ends).toHaveLength(2))
})
