/*
 * Encodes two tracks as Vorbis inside Ogg, wholly in memory. Samples enter the encoder in pieces
 * of up to 4096, blocks become packets, packets are gathered into pages, and `take` appends each
 * page to the result. The right track must be no shorter than the left, whose size sets the
 * length.
 */
#include "compose/Ogg.h"

#include <vorbis/vorbisenc.h>

std::string ogg(const Track& left, const Track& right, double quality) {
  const Track* tracks[] = {&left, &right};
  int channels = left == right ? 1 : 2;
  std::string bytes;
  auto take = [&](const ogg_page& page) {
    bytes.append(reinterpret_cast<char*>(page.header), size_t(page.header_len));
    bytes.append(reinterpret_cast<char*>(page.body), size_t(page.body_len));
  };

  vorbis_info info;
  vorbis_comment comment;
  vorbis_dsp_state encoder;
  vorbis_block block;
  ogg_stream_state stream;
  ogg_page page;
  ogg_packet packet, headers[3];
  vorbis_info_init(&info);
  if (vorbis_encode_init_vbr(&info, channels, long(Rate), float(quality)) != 0) return "";
  vorbis_comment_init(&comment);
  vorbis_analysis_init(&encoder, &info);
  vorbis_block_init(&encoder, &block);
  ogg_stream_init(&stream, 1);
  vorbis_analysis_headerout(&encoder, &comment, &headers[0], &headers[1], &headers[2]);
  // The three headers are flushed to pages of their own, as Vorbis wants the sound to begin on a
  // fresh page.
  for (ogg_packet& header : headers) ogg_stream_packetin(&stream, &header);
  while (ogg_stream_flush(&stream, &page)) take(page);

  constexpr size_t Most = 4096;
  // With `<=`, a size of 8192 gets a third round with a count of 0, which only reports the end;
  // 5000 reports it right after its last 904 samples.
  for (size_t at = 0; at <= left.size(); at += Most) {
    size_t count = std::min(Most, left.size() - at);
    if (count > 0) {
      float** into = vorbis_analysis_buffer(&encoder, int(count));
      for (int side = 0; side < channels; side++)
        std::copy_n(tracks[side]->begin() + std::ptrdiff_t(at), count, into[side]);
      vorbis_analysis_wrote(&encoder, int(count));
    }
    if (at + Most > left.size()) vorbis_analysis_wrote(&encoder, 0);  // that was all
    while (vorbis_analysis_blockout(&encoder, &block) == 1) {
      vorbis_analysis(&block, nullptr);
      vorbis_bitrate_addblock(&block);
      while (vorbis_bitrate_flushpacket(&encoder, &packet)) {
        ogg_stream_packetin(&stream, &packet);
        while (ogg_stream_pageout(&stream, &page)) take(page);
      }
    }
  }
  while (ogg_stream_flush(&stream, &page)) take(page);

  ogg_stream_clear(&stream);
  vorbis_block_clear(&block);
  vorbis_dsp_clear(&encoder);
  vorbis_comment_clear(&comment);
  vorbis_info_clear(&info);
  return bytes;
}
