import { expect, test } from 'vitest'
import { nameOfCopy, purposeOf } from './files'

test.each([
  ['report.pdf', 'open'],
  ['clip.mp4', 'album'],
  ['all.zip', 'none'],
  ['report.PDF', 'open'],
  ['first.second.pdf', 'open'],
  ['pdf', 'none'],
])('the purpose of a downloaded %s is "%s"', (name, use) => {
  expect(purposeOf(name)).toBe(use)
})

test.each([
  [{ filename: '合同.v2.pdf', filetype: 'pdf' }, '合同.v2.pdf'],
  [{ filename: '合同.v2', filetype: 'pdf' }, '合同.v2.pdf'],
  [{ filename: '平面图.DWG', filetype: 'dwg' }, '平面图.DWG'],
  [{ filename: '../密钥.txt' }, '密钥.txt'],
  [{ filename: '图纸', filetype: '/../../pdf' }, '图纸.pdf'],
  [{}, '招标文件.docx'],
])('the copy of %j is called %s', (file, name) => {
  expect(nameOfCopy(file, '/basics/file/%E6%8B%9B%E6%A0%87%E6%96%87%E4%BB%B6.docx')).toBe(name)
})
